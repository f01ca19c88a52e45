/*
 * Shows the figures under "actorImages" and keeps the chosen one in selectID. A tap changes
 * selectID and redraws the choice, and the "create" button hands the id to CityMgr, which loads
 * the player and enters the city.
 */
namespace Movra.Game;

/// <summary>Lets a new player choose the lord's figure, and enters the game.</summary>
public class UIActorCreate : XUI
{
    /// <summary>
    /// Preselected, so that "create" has an id to send even if the player taps nothing.
    /// </summary>
    private string selectID = "1001";

    public UIActorCreate() => uiType = UI_TYPE.FULL_SCREEN;

    /// <summary>The id of the nation that the lord belongs to.</summary>
    public string nationID { get; private set; } = "";

    public static void ShowUI() => UIMgr.instance.ShowUI("ActorCreateUI", new JsonTree());

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        nationID = e.ps.GetString("nation_id");
        UpdateUI();
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var figure in xSubOjects(xSubObject("actorImages")))
        {
            // A figure's object name doubles as its actor id: it selects the model here and
            // becomes the lord id sent to the server.
            figure.GetComponentInChildren<XModelPreviewer>()
                ?.PreviewModel(MainActorController.GetModelPathByActorID(figure.Name), 1, "");
            figure.SetListener(() =>
            {
                selectID = figure.Name;
                UpdateUI();
            });
        }
        // Reads selectID when pressed, not when the listener is set. A second press starts a new
        // load, which replaces the first.
        xButton("create").SetListener(() => StartRoutine(CityMgr.instance.MainActorLogin(selectID)));
    }

    private void UpdateUI()
    {
        foreach (var figure in xSubOjects(xSubObject("actorImages")))
        {
            figure.SetScale(figure.Name == selectID ? 1 : 0.5f);
            figure.FindSubObject("chosen")?.SetActive(figure.Name == selectID);
        }
    }
}
