/*
 * Reveals a poster in stages and then lets the player start the first battle. The title's stamp
 * effect brings up both texts, the end of "content2" triggers the stamp, and the stamp's end shows
 * "Next". Each stage starts from the callback of the one before, so a callback that never comes
 * leaves the button hidden.
 */
namespace Movra.Game;

/// <summary>Shows a wanted poster for the warlord, and a button that starts the first battle.</summary>
[RequiresChild("content1", typeof(Label))]
public class UIWantedPoster : XUI
{
    public UIWantedPoster() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public static void Show() => UIMgr.instance.ShowUI("WantedPosterUI", new JsonTree());

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        foreach (var name in (ReadOnlySpan<string>)["title", "content1", "content2", "stamp", "Next"])
            Object.SetActive(name, false);
        UIMgr.StampEffect(xSubObject("title"), () =>
        {
            foreach (var line in (ReadOnlySpan<string>)["content1", "content2"])
            {
                // The object's name completes the text key, as in "s_wanted_poster_content1".
                xLabel(line).SetTextKey("s_wanted_poster_" + line);
                Object.SetActive(line, true);
            }
        });
    }

    protected override void OnStart()
    {
        base.OnStart();
        xWidget<Typewriter>("content2").Finished = () =>
            UIMgr.StampEffect(xSubObject("stamp"), () => Object.SetActive("Next", true));
        xButton("Next").SetListener(() =>
        {
            CloseUI();
            NewbieBattleState.Begin();
        });
    }
}
