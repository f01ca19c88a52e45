namespace Movra.Game;

/// <summary>
/// Lets the player choose any hero in the game, owned or not. The dialog stays open until the caller closes it.
/// </summary>
public class UISelectHero : HeroScreen
{
    public UISelectHero() => (uiType, modal) = (UI_TYPE.POP, MODAL_TYPE.NONE);

    /// <param name="cb">Called after each choice with the "hero_id", which is empty if the player has tapped
    /// "remove".</param>
    public static void Show(UIEventCallback? cb) => UIMgr.instance.ShowUI("SelectHeroUI", JsonTree.Create("cb", cb));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var cb = e.ps.GetUIEventCallback("cb");
        xWidget<XList>("HeroList").Refill((ConfigManager.GetConfig("hero") ?? JsonTree.Empty).GetKeys(), (cell, id) =>
        {
            cell.Need<XHeroHead>().SetHead(SkillBattleState.GenerateHeroData(id));
            cell.SetListener(() => Choose(id));
        });
        xButton("RemoveHero").SetListener(() => Choose(""));

        void Choose(string id) => cb?.Invoke(JsonTree.Create("hero_id", id));
    }
}
