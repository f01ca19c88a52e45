namespace Movra.Game;

/// <summary>Shows how far the start is.</summary>
[RequiresChild("progress", typeof(ProgressBar))]
[RequiresChild("progress_value", typeof(Label))]
[RequiresChild("update_desc", typeof(Label))]
public class UIUpdate : XUI
{
    public UIUpdate() => uiType = UI_TYPE.FULL_SCREEN;

    public static void Show() => UIMgr.instance.ShowUI("UpdateUI");

    protected override void OnRenderFrameUpdate()
    {
        base.OnRenderFrameUpdate();
        if (GlobalManager.instance.currentState is not UpdateState)
            return;
        var value = ResourceManager.progress * 0.6f;
        xWidget<ProgressBar>("progress")!.Value = value;
        xWidget<Label>("progress_value")!.Text = $"{(int)(value * 100)}%";
        xWidget<Label>("update_desc")!.Text = ResourceManager.loading_desc;
    }
}
