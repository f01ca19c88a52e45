namespace Movra.Game;

/// <summary>Records videos of what cameras show, if the device has a recorder.</summary>
public class RecordMgr : XSmartBehaviour
{
    /// <summary>Fired on the screens' event service when a recording has started.</summary>
    public const string START_RECORD = "start_record";

    /// <summary>
    /// Fired on the screens' event service when a video has been saved. "videoPath" is the path of its file.
    /// </summary>
    public const string STOP_RECORD = "stop_record";

    /// <summary>The folder for videos and photos.</summary>
    public const string Folder = "ARRecording";

    private const string RecorderService = "VideoRecorder";
    private const int FramesPerSecond = 30;
    private const int BitsPerSecond = 5_909_760;
    private const int KeyFrameSeconds = 3;

    /// <summary>Recorders require frames whose sides are multiples of this number.</summary>
    private const int SideMultiple = 16;

    private bool m_isMicrophoneRequested;

    public static RecordMgr instance { get; private set; } = null!;

    /// <summary>The sound of the current or last video.</summary>
    public AudioRecordType audioRecordType { get; private set; }

    public bool isRecording { get; private set; }

    public double startRecordTime { get; private set; }

    public double recordStopTime { get; private set; }

    public bool needRecordAudio => audioRecordType != AudioRecordType.Mute;

    private static IDeviceServices Device => DeviceInfo.Current.Services;

    /// <summary>
    /// A coroutine that starts a recording, which ends by itself after the given seconds. Does nothing while another
    /// recording is running.
    /// </summary>
    public IEnumerator StartRecording(float recordKeepSec, AudioRecordType type, IEnumerable<Camera> cameras)
    {
        Log.Info("StartRecording audioRecordType:" + type);
        if (isRecording)
            yield break;
        audioRecordType = type;
        yield return CheckInitMicrophoneSettings(recordKeepSec);
        // Another recording may have started while the microphone was being opened.
        if (isRecording)
            yield break;
        Log.Info("StartRecording2");
        AllowLandscape(false);
        isRecording = true;
        (startRecordTime, recordStopTime) = (Time.Now, Time.Now + recordKeepSec);
        var screen = GameHost.Current.Application;
        var (width, height) = (RoundToFrameSide(screen.ScreenWidth), RoundToFrameSide(screen.ScreenHeight));
        Log.Info($"the film has {width} x {height} of {screen.ScreenWidth} x {screen.ScreenHeight} pixels");
        Device.Call(RecorderService, "start", GetFilePath(), ToText(width), ToText(height), ToText(FramesPerSecond),
            ToText(BitsPerSecond), ToText(KeyFrameSeconds), type.ToString(),
            string.Join(';', cameras.Select(static camera => camera.Object.Path)));
        UIMgr.instance.eventService.FireEvent(START_RECORD, JsonTree.Empty);
    }

    /// <summary>A coroutine that ends the recording and waits until the video is saved.</summary>
    public IEnumerator StopRecording()
    {
        if (!isRecording)
            yield break;
        isRecording = false;
        Log.Info("StopRecording");
        if (GlobalManager.instance.currentState is ARState)
            AllowLandscape(true);
        (string Error, string Path)? result = null;
        Device.Request(RecorderService, "stop", "", (error, path) => result = (error, path));
        while (result is null)
            yield return null;
        var (error, path) = result.Value;
        if (error != "")
        {
            GlobalManager.LogException(new IOException("no film was recorded: " + error));
            yield break;
        }
        Log.Info("Saved recording to: " + path);
        XUtil.ScanFile([path], ["video/mp4"]);
        XUtil.InsertVideoToMediaStore(path, Folder);
        UIMgr.instance.eventService.FireEvent(STOP_RECORD, JsonTree.Create("videoPath", path));
    }

    /// <summary>Returns the path for a new video.</summary>
    public static string GetFilePath()
    {
        var folder = ARState.systemLevel > 0
            ? XUtil.GetDcimDirectory(Folder)
            : Path.Combine(DeviceInfo.Current.DataFolder, Folder);
        Directory.CreateDirectory(folder);
        return Path.Combine(folder, $"ar_{DeviceClock.Now.ToFileTime()}.mp4");
    }

    /// <summary>Rounds a number of pixels down to a side length that recorders accept.</summary>
    public static int RoundToFrameSide(int pixels) => pixels / SideMultiple * SideMultiple;

    /// <summary>A coroutine that opens the microphone for the first video that needs it.</summary>
    public IEnumerator CheckInitMicrophoneSettings(float seconds)
    {
        if (m_isMicrophoneRequested || audioRecordType != AudioRecordType.Microphone)
            yield break;
        Log.Info("start init");
        m_isMicrophoneRequested = true;
        var isOpen = false;
        Device.Request("Microphone", "open", seconds.ToString(CultureInfo.InvariantCulture), (_, _) => isOpen = true);
        while (!isOpen)
            yield return null;
        Log.Info("start init finish");
    }

    protected override void OnCreated() => instance = this;

    protected override void OnRenderFrameUpdate()
    {
        if (isRecording && Time.Now >= recordStopTime)
            StartRoutine(StopRecording());
    }

    protected override void OnDestroyed()
    {
        if (m_isMicrophoneRequested)
            Device.Call("Microphone", "close");
        base.OnDestroyed();
    }

    /// <summary>
    /// Allows or prevents the screen's rotation, which must not happen during a recording because a video has a fixed
    /// size.
    /// </summary>
    private static void AllowLandscape(bool allowed) =>
        Device.Call("Screen", "autorotateToLandscapeLeft", allowed ? "1" : "0");

    private static string ToText(int number) => number.ToString(CultureInfo.InvariantCulture);
}
