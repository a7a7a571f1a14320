package app.sudrin.staff.phone;

import android.os.SystemClock;

import java.io.IOException;
import java.net.SocketTimeoutException;
import java.util.concurrent.TimeUnit;

import okhttp3.Interceptor;
import okhttp3.Request;
import okhttp3.Response;

/**
 * All requests share one connection. Where that has died without a word, as in a tunnel, Android's network library goes
 * on sending into the void for minutes: it leaves a connection only after a time limit, and has none by itself.
 */
final class LeaveDeadConnections implements Interceptor {
  @Override
  public Response intercept(Chain chain) throws IOException {
    Request request = chain.request();
    // Files take longer, and the school's event stream may be silent for as long as it likes.
    if (!request.url().encodedPath().endsWith("/graphql")) return chain.proceed(request);
    try {
      // The program itself waits for 20 seconds (`GraphQLApiEndpoint`).
      return chain.withReadTimeout(19, TimeUnit.SECONDS).proceed(request);
    } catch (SocketTimeoutException timeout) {
      // For one second the library waits for a sign of life. A request that came sooner would take the same connection.
      SystemClock.sleep(1000);
      throw timeout;
    }
  }
}
