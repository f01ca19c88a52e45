namespace Movra.Game;

/// <summary>
/// Base of the dialogs that say the lines of a step, one for each tap, and complete it after the last.
/// </summary>
public abstract class GuideTalk : XUI
{
    private GuideObj? m_guide;
    private int m_index;

    protected GuideTalk() => (modal, startsAtOnce) = (MODAL_TYPE.MODAL_WITH_DARK, true);

    protected static MainActorController Lord => GlobalManager.main_actor!.GetMainActorController();

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_guide = GuideObj.Of(e.ps);
        m_index = -1;
        OnClickScreen();
    }

    /// <summary>The back key goes on like a tap: closing would lose the step.</summary>
    public override void OnEscape() => OnClickScreen();

    public override void OnClickScreen()
    {
        if (m_guide?.actionParam?.GetSubJsonTree($"{++m_index}") is { } line)
        {
            var speaker = line.GetString("id");
            var names = speaker.Contains("CH", StringComparison.Ordinal) ? "creeps_name_" : "hero_name_";
            Say(line, speaker == "self" ? Markup.Escape(Lord.name) : Localization.Get(names + line.GetString("name")));
            return;
        }
        var step = m_guide;
        m_guide = null;
        CloseUI();
        if (step != null)
            GlobalManager.instance.guideMgr.CompleteGuideStep(step, true);
    }

    /// <param name="name">The speaker's, ready to be shown.</param>
    protected abstract void Say(JsonTree line, string name);

    protected override void OnStart()
    {
        base.OnStart();
        topFrame.SetListener(OnClickScreen);
    }
}
