namespace Movra.Game;

/// <summary>Shows the first companion's guard. This is always the lord's own hero.</summary>
public class UILordGuardHero : GuardScreen
{
    public static void Show(string loverName) =>
        UIMgr.instance.ShowUI("LordGuardHeroUI", JsonTree.Create("loverName", loverName));

    [Callable]
    public void UpdateUI() => Draw();

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btnOK", UILordHeroChange.Show);
    }

    protected override void Draw()
    {
        var icon = xWidget<XHeroSelectIcon>("LordHead");
        icon.heroId = Lord.lordHero;
        icon.Object.Name = "LordHead";
        icon.Object.SetSpriteOrHide("lord_state", GuardSprite);
        UpdatePropertyList(Lord.lordHero);
        SetText("Des", Text("msg_change_refuse2", Args.GetString("loverName")));
    }
}
