namespace Movra.Game;

/// <summary>
/// A selectable portrait of a hero. Selecting it fires an event, and every portrait then shows or hides its tick.
/// </summary>
public sealed class XHeroSelectIcon : XUIBehaviour
{
    [NotInTemplate]
    public string heroId
    {
        get;
        set
        {
            if (Player.GetHeroController().GetHeroByID(value) is not { } hero)
            {
                Log.Error("error hero is not own in XHeroSelectIcon " + value);
                return;
            }
            field = Object.Name = value;
            heroHead.SetHead(hero, show_lord: true, show_lord_state: true);
            Object.SetListener(SelectHero);
            Player.GetEventController().SetEventListener(CommonEventName.Select_Hero, this, UpdateState);
        }
    } = "";

    private static SceneObject Player => GlobalManager.main_actor!;

    private XHeroHead heroHead => Object.Need<XHeroHead>();

    public void SelectHero() => Player.FireEvent(CommonEventName.Select_Hero, JsonTree.Create("heroId", heroId));

    public void UpdateState(XEvent e)
    {
        if (Object.ActiveInHierarchy)
            heroHead.SetTick(e.ps.GetString("heroId") == heroId);
    }
}
