package app.sudrin.staff.phone

import android.app.ActivityManager
import android.content.Context
import android.content.Intent
import android.graphics.Color
import android.location.LocationManager
import android.os.Build
import android.os.PowerManager
import androidx.core.location.LocationListenerCompat
import androidx.core.view.WindowCompat
import com.facebook.react.bridge.ReactContext
import com.facebook.react.bridge.WritableNativeMap
import com.facebook.react.jstasks.HeadlessJsTaskConfig
import com.facebook.react.jstasks.HeadlessJsTaskContext
import com.facebook.react.modules.network.OkHttpClientProvider
import com.google.android.gms.common.ConnectionResult
import com.google.android.gms.common.GoogleApiAvailability
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** The functions of an Android phone that no library offers. */
class PhoneModule : Module() {
  init {
    // Here, since other modules make their clients later, when all of them are there.
    OkHttpClientProvider.setOkHttpClientFactory {
      OkHttpClientProvider.createClientBuilder()
        .addInterceptor(SendOnce())
        .addInterceptor(LeaveDeadConnections())
        .build()
    }
  }

  private val context: Context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()

  private val power: PowerManager
    get() = context.getSystemService(Context.POWER_SERVICE) as PowerManager

  private var wakeLock: PowerManager.WakeLock? = null
  private var timers: Int? = null

  private val satellites = LocationListenerCompat { location ->
    val coords = mapOf(
      "latitude" to location.latitude,
      "longitude" to location.longitude,
      "accuracy" to location.accuracy.toDouble(),
      "speed" to if (location.hasSpeed()) location.speed.toDouble() else null,
      "heading" to if (location.hasBearing()) location.bearing.toDouble() else null
    )
    sendEvent("position", mapOf("coords" to coords, "timestamp" to location.time.toDouble()))
  }

  override fun definition() = ModuleDefinition {
    Name("Phone")

    Events("launchIntent", "position")

    OnNewIntent { intent ->
      if (isLaunch(intent)) sendEvent("launchIntent")
    }

    Function("isLaunched") {
      appContext.currentActivity?.intent?.let(::isLaunch) ?: false
    }

    Function("mayRunInBackground") {
      power.isIgnoringBatteryOptimizations(context.packageName)
    }

    Function("drawsMaps") {
      val manager = context.getSystemService(Context.ACTIVITY_SERVICE) as ActivityManager
      manager.deviceConfigurationInfo.reqGlEsVersion >= OPENGL_ES_3
    }

    AsyncFunction("keepRunning") { isWanted: Boolean ->
      if (isWanted) keepRunning() else letSleep()
    }.runOnQueue(Queues.MAIN)

    Function("needsSatellites") {
      GoogleApiAvailability.getInstance().isGooglePlayServicesAvailable(context) != ConnectionResult.SUCCESS
    }

    AsyncFunction("followSatellites") { isWanted: Boolean ->
      val manager = context.getSystemService(Context.LOCATION_SERVICE) as LocationManager
      manager.removeUpdates(satellites)
      if (isWanted) manager.requestLocationUpdates(LocationManager.GPS_PROVIDER, 2000L, 0f, satellites)
    }.runOnQueue(Queues.MAIN)

    AsyncFunction("showButtonsOn") { ground: String, isDark: Boolean ->
      showButtonsOn(ground, isDark)
    }.runOnQueue(Queues.MAIN)

    OnDestroy {
      wakeLock?.release()
      (appContext.reactContext?.getSystemService(Context.LOCATION_SERVICE) as? LocationManager)?.removeUpdates(satellites)
    }
  }

  private fun isLaunch(intent: Intent) =
    intent.action == Intent.ACTION_MAIN && intent.flags and BY_ICON_OR_TRIP != 0

  /** With its screen off, a phone sleeps, and stops the program's timers even while it is awake. */
  private fun keepRunning() {
    val tasks = HeadlessJsTaskContext.getInstance(context as ReactContext)
    if (timers?.let(tasks::isTaskRunning) == true) return
    val lock = wakeLock ?: power.newWakeLock(PowerManager.PARTIAL_WAKE_LOCK, "${context.packageName}:trip")
    lock.setReferenceCounted(false)
    lock.acquire(LONGEST_TRIP)
    wakeLock = lock
    val task = HeadlessJsTaskConfig("keep-running", WritableNativeMap(), LONGEST_TRIP, true)
    timers = tasks.startTask(task)
  }

  private fun letSleep() {
    wakeLock?.release()
    timers?.let { HeadlessJsTaskContext.getInstance(context as ReactContext).finishTask(it) }
    timers = null
    // The phone brings back the trip's notification when it had to end the program, and the library does not remove it.
    context.stopService(Intent().setClassName(context, "expo.modules.location.services.LocationTaskService"))
  }

  /** The phone colours its buttons for its own theme, and the program may have another one. */
  private fun showButtonsOn(ground: String, isDark: Boolean) {
    val window = appContext.currentActivity?.window ?: return
    // The oldest phones always have white buttons on black.
    if (Build.VERSION.SDK_INT < Build.VERSION_CODES.O) return
    WindowCompat.getInsetsController(window, window.decorView).isAppearanceLightNavigationBars = !isDark
    // Newer phones lay them over the page.
    if (Build.VERSION.SDK_INT < Build.VERSION_CODES.Q) {
      window.navigationBarColor = Color.parseColor(ground)
    }
  }

  private companion object {
    /** The least that MapLibre draws with; it ends the program on a phone that has less. */
    const val OPENGL_ES_3 = 0x00030000

    /** In milliseconds: a trip that nobody ends does not empty the battery. */
    const val LONGEST_TRIP = 6 * 60 * 60 * 1000L

    /**
     * The launcher sets the first of these flags, and the notification that stands during a trip the second. The
     * school's notifications have neither, and open other pages.
     */
    const val BY_ICON_OR_TRIP = Intent.FLAG_ACTIVITY_RESET_TASK_IF_NEEDED or Intent.FLAG_ACTIVITY_SINGLE_TOP
  }
}
