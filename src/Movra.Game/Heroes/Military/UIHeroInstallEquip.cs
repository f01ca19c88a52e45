namespace Movra.Game;

/// <summary>A military item together with where it comes from.</summary>
[RequiresChild("InstallBtn", typeof(Button))]
[RequiresChild("Origin", typeof(Widget))]
public class UIHeroInstallEquip : MilitaryItemScreen
{
    public static void Show(string hero_Id, string itemId, int position) => Open("HeroInstallEquipUI", hero_Id, itemId, position);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("Close1", CloseUI);
    }

    protected override void Draw()
    {
        ShowItem(Item.GetSubJsonTree("effect"), Held > 0 ? "s_install" : "bk_access", Held > 0 && IsHeroFit);
        ShowOrigin();
    }
}
