package app.vondrel.performance

import android.app.ActivityManager
import android.app.ActivityManager.ProcessErrorStateInfo
import android.content.ActivityNotFoundException
import android.content.Context
import android.content.Intent
import android.hardware.display.DisplayManager
import android.net.Uri
import android.os.Build
import android.os.Debug
import android.os.Handler
import android.os.Looper
import android.os.Process
import android.os.SystemClock
import android.provider.Settings
import android.view.Display
import expo.modules.kotlin.exception.CodedException
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.functions.Coroutine
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.math.BigDecimal
import kotlinx.coroutines.delay

private const val CPU_SAMPLE_MS = 200L
private const val PACKAGE_TYPE = "application/vnd.android.package-archive"

/** The native side of src/diagnostics/performanceModule.ts, which describes the results. */
class PerformanceModule : Module() {
  private val context: Context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()

  private val activityManager: ActivityManager
    get() = context.getSystemService(ActivityManager::class.java)

  private val display: Display
    get() = context.getSystemService(DisplayManager::class.java).getDisplay(Display.DEFAULT_DISPLAY)

  private val frameBudgetMs: Double
    get() = 1000.0 / display.refreshRate

  /** The open frame sessions by name. Only the main thread uses them. */
  private val sessions = mutableMapOf<String, FrameSession>()

  @Volatile private var captureStart = 0L

  override fun definition() = ModuleDefinition {
    Name("VondrelPerformance")

    AsyncFunction("getDeviceInfo") {
      mapOf(
        "manufacturer" to Build.MANUFACTURER,
        "model" to Build.MODEL,
        "brand" to Build.BRAND,
        "androidVersion" to Build.VERSION.RELEASE,
        "sdkInt" to Build.VERSION.SDK_INT
      )
    }

    AsyncFunction("getDisplayInfo") {
      mapOf(
        "widthPx" to display.mode.physicalWidth,
        "heightPx" to display.mode.physicalHeight,
        "refreshRateHz" to display.refreshRate,
        "frameBudgetMs" to frameBudgetMs
      )
    }

    AsyncFunction("getMemorySnapshot") { memorySnapshot() }
      .runOnQueue(appContext.backgroundCoroutineScope)

    AsyncFunction("getCpuSnapshot") Coroutine { ->
      val cpuStart = Process.getElapsedCpuTime()
      val start = SystemClock.elapsedRealtime()
      delay(CPU_SAMPLE_MS)
      val cpuTime = Process.getElapsedCpuTime() - cpuStart
      val elapsed = SystemClock.elapsedRealtime() - start
      mapOf(
        "available" to true,
        "totalPercent" to cpuPercent(cpuTime, elapsed, Runtime.getRuntime().availableProcessors()),
        "source" to "Process"
      )
    }

    AsyncFunction("startFrameMetricsSession") { name: String ->
      sessions.remove(name)?.stop()
      appContext.currentActivity?.let { sessions[name] = FrameSession(it.window) }
    }.runOnQueue(Queues.MAIN)

    AsyncFunction("stopFrameMetricsSession") { name: String ->
      frameStatistics(sessions.remove(name)?.stop().orEmpty(), frameBudgetMs)
    }.runOnQueue(Queues.MAIN)

    OnActivityDestroys { endSessions() }
    OnDestroy { Handler(Looper.getMainLooper()).post { endSessions() } }

    AsyncFunction("startErrorCapture") { captureStart = System.currentTimeMillis() }

    AsyncFunction("stopErrorCapture") {
      (loggedErrors() + openAnrs()).map { mapOf("message" to it) }
    }.runOnQueue(appContext.backgroundCoroutineScope)

    AsyncFunction("canInstallPackages") {
      Build.VERSION.SDK_INT < Build.VERSION_CODES.O ||
        context.packageManager.canRequestPackageInstalls()
    }

    AsyncFunction("openInstallPermissionSettings") {
      if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.O) {
        val app = Uri.parse("package:${context.packageName}")
        start(Intent(Settings.ACTION_MANAGE_UNKNOWN_APP_SOURCES, app))
      } else {
        start(Intent(Settings.ACTION_SECURITY_SETTINGS))
      }
      true
    }

    AsyncFunction("launchApkInstaller") { contentUri: String ->
      val intent = Intent(Intent.ACTION_VIEW)
        .setDataAndType(Uri.parse(contentUri), PACKAGE_TYPE)
        .addFlags(Intent.FLAG_GRANT_READ_URI_PERMISSION)
      try {
        start(intent)
      } catch (error: ActivityNotFoundException) {
        // The updater looks for this word.
        throw CodedException("INSTALLER_NOT_FOUND: No app opens packages.", error)
      }
      true
    }
  }

  private fun memorySnapshot(): Map<String, Any> {
    val device = ActivityManager.MemoryInfo().also(activityManager::getMemoryInfo)
    // The activity manager has these figures too, but repeats old ones when it is asked often.
    val app = Debug.MemoryInfo().also(Debug::getMemoryInfo)
    fun part(name: String) = app.getMemoryStat("summary.$name").toInt() / 1024.0
    return mapOf(
      "available" to true,
      "totalRamMb" to device.totalMem / 1048576.0,
      "availRamMb" to device.availMem / 1048576.0,
      "appPssMb" to app.totalPss / 1024.0,
      "nativeHeapMb" to part("native-heap"),
      "javaHeapMb" to part("java-heap"),
      "graphicsMb" to part("graphics"),
      "source" to "Debug.MemoryInfo"
    )
  }

  private fun endSessions() {
    sessions.values.forEach { it.stop() }
    sessions.clear()
  }

  /**
   * What the log reports since the capture began. The system shows an app only its own lines, and
   * those of the script are recorded by the script itself.
   */
  private fun loggedErrors(): List<String> {
    val since = BigDecimal.valueOf(captureStart, 3).toPlainString()
    val logcat =
      ProcessBuilder("logcat", "-d", "-v", "raw", "-T", since, "ReactNativeJS:S", "*:W").start()
    return logcat.inputStream.bufferedReader().useLines { lines ->
      lines.filter { "FATAL EXCEPTION" in it || "Throwing OutOfMemoryError" in it }.toList()
    }
  }

  private fun openAnrs(): List<String> =
    activityManager.processesInErrorState.orEmpty()
      .filter { it.uid == Process.myUid() && it.condition == ProcessErrorStateInfo.NOT_RESPONDING }
      .map { "ANR: ${it.shortMsg}" }

  private fun start(intent: Intent) =
    context.startActivity(intent.addFlags(Intent.FLAG_ACTIVITY_NEW_TASK))
}
