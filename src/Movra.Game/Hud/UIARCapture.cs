namespace Movra.Game;

/// <summary>
/// The controls of the augmented-reality view: photos, videos, settings and the way back to the city.
/// </summary>
public sealed class UIARCapture : XUI
{
    private const int VideoSeconds = 15;

    public UIARCapture() => m_clickThrough = true;

    private static PlayerLocalStorageController Settings => GlobalManager.main_actor!.GetPlayerLocalStorageController();

    public static void Show() => UIMgr.instance.ShowUI("ARCaptureUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var lord = GlobalManager.main_actor!.GetMainActorController();
        xLabel("code").Text = $"{Markup.Escape(lord.name)}\nuid: {lord.uid}";
        xSubObject("film").SetActive(ARState.systemLevel > 0);
        UpdateLogoAndCode();
    }

    public override void OnEscape() => OnBack();

    [Callable]
    public void OnBack()
    {
        RecordMgr.instance.StartRoutine(RecordMgr.instance.StopRecording());
        CloseUI();
        GlobalManager.instance.GotoState("City");
    }

    [Callable]
    public void OnSettings() => UIARSetting.ShowUI();

    [Callable]
    public void OnPhoto() => StartRoutine(Capture(SavePhoto));

    /// <summary>Starts a recording, or ends the current one.</summary>
    [Callable]
    public void OnFilm()
    {
        var recorder = RecordMgr.instance;
        recorder.StartRoutine(recorder.isRecording
            ? recorder.StopRecording()
            : recorder.StartRecording(VideoSeconds, (AudioRecordType)Settings.GetInt(UIARSetting.Audio),
                SceneRenderer.Current.Cameras));
    }

    protected override void OnStart()
    {
        base.OnStart();
        var screenEvents = UIMgr.instance.eventService;
        screenEvents.SetEventListener(RecordMgr.START_RECORD, this,
            _ => xSubObject("filmTime").Need<XCountdown>().StartCountdown(VideoSeconds, null));
        screenEvents.SetEventListener(RecordMgr.STOP_RECORD, this, e =>
        {
            UIMgr.instance.ShowMessage("AR_film_saved");
            // The player may have left the view before the video was saved.
            if (Object.ActiveSelf)
                StartRoutine(
                    Capture(screenshot =>
                        UIARShareRecording.Show(new Texture(screenshot), e.ps.GetString("videoPath"))));
        });
        GlobalManager.main_actor!.GetEventController().SetEventListener("CloseUI", this, _ => UpdateLogoAndCode());
    }

    /// <summary>
    /// Shows the recording time during a recording. Checks this in each frame, because a failed recording ends without
    /// an event.
    /// </summary>
    protected override void OnRenderFrameUpdate() => xSubObject("filmTime").SetActive(RecordMgr.instance.isRecording);

    private void UpdateLogoAndCode()
    {
        xSubObject("logo").SetActive(Settings.GetInt(UIARSetting.HideLogo) != 1);
        xSubObject("code").SetActive(Settings.GetInt(UIARSetting.HideCode) != 1);
    }

    /// <summary>Takes a screenshot without the controls.</summary>
    private IEnumerator Capture(Action<Bitmap> onCaptured)
    {
        var controls = xWidget<Widget>("controls");
        controls.Alpha = 0;
        // Waits until the controls have disappeared, because widgets are only redrawn at the end of a frame.
        yield return null;
        yield return null;
        var screenshot = SceneRenderer.Current.CaptureScreen(GameHost.Current.Application.ScreenHeight);
        controls.Alpha = 1;
        var pixels = screenshot.ReadPixels();
        screenshot.Release();
        onCaptured(pixels);
    }

    private static void SavePhoto(Bitmap photo)
    {
        try
        {
            var folder = Directory.CreateDirectory(XUtil.GetDcimDirectory(RecordMgr.Folder)).FullName;
            var path = Path.Combine(folder, $"ar_{DeviceClock.Now.ToFileTime()}.png");
            File.WriteAllBytes(path, photo.ToPng());
            XUtil.ScanFile([path], ["image/png"]);
            UIMgr.instance.ShowMessage("AR_photo_saved");
            UIARShare.Show(new Texture(photo), path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            GlobalManager.LogException(e);
            UIMgr.instance.ShowMessage("AR_photo_failed");
        }
    }
}
