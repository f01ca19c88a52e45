namespace Movra.Game;

/// <summary>
/// Base of the dialogs that show the lines of a guide step. Each tap shows the next line; the tap after the last line
/// completes the step.
/// </summary>
public abstract class GuideDialog : XUI
{
    private GuideObj? m_guide;
    private int m_lineIndex;

    protected GuideDialog() => (modal, startsAtOnce) = (MODAL_TYPE.MODAL_WITH_DARK, true);

    protected static MainActorController Lord => GlobalManager.main_actor!.GetMainActorController();

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_guide = GuideObj.FromArguments(e.ps);
        m_lineIndex = -1;
        OnClickScreen();
    }

    /// <summary>Shows the next line, like a tap, because closing the dialog would interrupt the guide.</summary>
    public override void OnEscape() => OnClickScreen();

    public override void OnClickScreen()
    {
        if (m_guide?.actionParam?.GetSubJsonTree($"{++m_lineIndex}") is { } line)
        {
            var speaker = line.GetString("id");
            var keyPrefix = speaker.Contains("CH", StringComparison.Ordinal) ? "creeps_name_" : "hero_name_";
            ShowLine(line, speaker == "self"
                ? Markup.Escape(Lord.name) : Localization.Get(keyPrefix + line.GetString("name")));
            return;
        }
        var step = m_guide;
        m_guide = null;
        CloseUI();
        if (step != null)
            GlobalManager.instance.guideMgr.CompleteGuideStep(step, true);
    }

    /// <param name="name">The speaker's name, already translated and escaped.</param>
    protected abstract void ShowLine(JsonTree line, string name);

    protected override void OnStart()
    {
        base.OnStart();
        topFrame.SetListener(OnClickScreen);
    }
}
