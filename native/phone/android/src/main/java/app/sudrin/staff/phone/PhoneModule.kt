package app.sudrin.staff.phone

import android.content.Context
import android.content.Intent
import android.os.PowerManager
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** What no library tells the program of an Android phone. */
class PhoneModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("Phone")

    Events("launchIntent")

    // Links and notifications of the school come with something that says where to. They are answered elsewhere.
    OnNewIntent { intent ->
      if (intent.action == Intent.ACTION_MAIN && intent.extras == null) sendEvent("launchIntent")
    }

    Function("mayRunInBackground") {
      val context = appContext.reactContext ?: throw Exceptions.ReactContextLost()
      val power = context.getSystemService(Context.POWER_SERVICE) as PowerManager
      power.isIgnoringBatteryOptimizations(context.packageName)
    }
  }
}
