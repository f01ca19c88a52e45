/*
 * Steps through the couples passed to Show: Draw shows the first by calling the tap handler
 * itself, and a tap after the last one closes the screen. If HasPlayer is true, OnClose then
 * reports the ids of the couples seen.
 */
namespace Movra.Game;

/// <summary>Shows the player's newly married couples. Each tap shows the next couple.</summary>
public class UIChildWedding : WeddingScreen
{
    /// <summary>
    /// Also the number of couples shown so far: closing on the second of three reports two ids.
    /// </summary>
    private int index;

    private List<JsonTree> weddingList => Args.GetSubJsonTreeList("weddingList");

    public static void Show(List<JsonTree> children) => Open("ChildWeddingUI", "weddingList", children);

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (HasPlayer)
            Lovers.RequestCleanMarriageShow(
                string.Join(',', weddingList.Take(index).Select(static child => child.GetString("OffspringId"))));
    }

    public override void OnClickScreen()
    {
        if (index < weddingList.Count)
            ShowCouple(weddingList[index++], Store.GetString("lord.name"));
        else
            CloseUI();
    }

    protected override void OnStart()
    {
        base.OnStart();
        xSubObject("anywhere").SetListener(OnClickScreen);
    }

    protected override void Draw()
    {
        index = 0;
        OnClickScreen();
        PlayAtVoiceVolume("sound_success");
    }
}
