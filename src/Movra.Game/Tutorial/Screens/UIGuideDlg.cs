namespace Movra.Game;

/// <summary>Shows and plays the lines that the advisor speaks.</summary>
public class UIGuideDlg : GuideDialog
{
    public const string Screen = "GuideDlgUI";

    /// <summary>The voice of the current line. It continues after the dialog has closed.</summary>
    public static AudioSource? audioSource { get; private set; }

    /// <summary>Adds the dialog to the queue of popups, so that it doesn't cover another popup.</summary>
    public static void Show(GuideObj step) => UIShowQueueMgr.instance.ShowUI(Screen, JsonTree.Create("guide", step));

    public override void OnShow(XEvent e)
    {
        BatteryMgr.instance.OnShowGuideDialog(true);
        base.OnShow(e);
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (GlobalManager.isQuitting)
            return;
        BatteryMgr.instance.OnShowGuideDialog(false);
        GlobalManager.instance.guideMgr.TriggerGuide(EnumGuideType.ExitView, nameof(UIGuideDlg));
        if (GlobalManager.main_actor != null)
            GlobalManager.main_actor.FireEvent(CommonEventName.Show_Level_Arrow, JsonTree.Create("isShow", true));
    }

    protected override void ShowLine(JsonTree line, string name)
    {
        xLabel("name").Text = name;
        xLabel("content").SetTextKey(line.GetString("content"));
        if (line.GetString("sound") is not { Length: > 0 } sound)
            return;
        if (audioSource != null)
            audioSource.Stop();
        audioSource = UIMgr.instance.PlaySound("sound/dialog/" + sound, "Voice_Sound2");
    }
}
