namespace Movra.Game;

/// <summary>
/// Shows a conversation between characters on the left and on the right, and pauses the battle meanwhile.
/// </summary>
[RequiresChild("left/heroIcon", typeof(Picture))]
[RequiresChild("left/heroModel", typeof(XModelPreviewer))]
[RequiresChild("right/heroIcon", typeof(Picture))]
[RequiresChild("right/heroModel", typeof(XModelPreviewer))]
public class UIGuideHeroDlg : GuideDialog
{
    public const string Screen = "GuideHeroDlgUI";

    private const int Depth = 9998;

    public UIGuideHeroDlg() => (uiType, m_autoBringFront, initDepth) = (UI_TYPE.TOP, false, Depth);

    public static void Show(GuideObj step) => UIMgr.instance.ShowUI(Screen, JsonTree.Create("guide", step));

    public override void OnShow(XEvent e)
    {
        GlobalManager.instance.currentBattleState?.Pause();
        base.OnShow(e);
    }

    public override void OnClose(XEvent e)
    {
        if (!GlobalManager.isQuitting)
            GlobalManager.instance.currentBattleState?.Resume();
        base.OnClose(e);
    }

    protected override void OnStart()
    {
        base.OnStart();
        // Adds the listener to the models too, because they receive touches themselves.
        foreach (var model in Object.GetComponentsInChildren<XModelPreviewer>(includeInactive: true))
        {
            model.shield_click = true;
            model.Object.SetListener(OnClickScreen);
        }
    }

    protected override void ShowLine(JsonTree line, string name)
    {
        var speaker = line.GetString("id");
        var isLeft = line.GetString("dir") == "left";
        Object.SetActive("left", isLeft);
        Object.SetActive("right", !isLeft);
        var panel = xSubObject(isLeft ? "left" : "right");
        panel.GetWidget<Label>("name").Text = name;
        panel.GetWidget<Label>("content").SetTextKey(line.GetString("content"));

        var characterId = speaker == "self" ? Lord.head : speaker;
        var isHero = characterId.Contains('H', StringComparison.Ordinal);
        var modelPath = isHero ? ConfigManager.GetConfig("hero", characterId)?.GetString("res_path")
            : speaker == "self" ? Lord.GetLordModeResPathByHeadId(characterId) : null;
        if (isHero && modelPath is null)
            Log.Error("hero null : " + characterId);
        panel.SetActive("heroModel", modelPath is not null);
        panel.SetActive("heroIcon", modelPath is null && !isHero);
        if (modelPath is not null)
            panel.GetWidget<XModelPreviewer>("heroModel").PreviewModel(modelPath, 1, "");
        else if (!isHero)
            panel.GetWidget<Picture>("heroIcon").Texture = ResourceManager.Load<Texture>("texture/npc/" + speaker);
    }
}
