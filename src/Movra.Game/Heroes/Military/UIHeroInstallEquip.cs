namespace Movra.Game;

/// <summary>
/// Lists all medals, and lets the player give one to a hero. Shows the attributes of the chosen medal, and its
/// ingredients or where to find it.
/// </summary>
public class UIHeroInstallEquip : MilitaryItemScreen
{
    public static void Show(string hero_Id, string itemId, int position) =>
        OpenFor("HeroInstallEquipUI", hero_Id, itemId, position);

    /// <summary>
    /// Opens the screen with the most useful medal for the hero: a better one from the bag, or else the hero's current
    /// one, or else the lowest.
    /// </summary>
    public static void ShowFor(string hero_Id)
    {
        var wornMedal = HeroController.GetHeroEquip(hero_Id, HeroController.MedalSlot)?.GetString("id");
        var medal = Heroes.GetHeroServerDataByID(hero_Id) is { } hero ? Heroes.BetterMedal(hero) : null;
        Show(hero_Id, medal ?? wornMedal ?? HeroController.Medals[0], HeroController.MedalSlot);
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, "bagView.item_list");
        OnTap("Close1", CloseUI);
        OnTap("CompoundBtn", () => UIMilitaryItemCompound.Show(hero_Id, itemId, position));
    }

    protected override void Draw()
    {
        List("Medals").Fill(HeroController.Medals, (cell, id) =>
        {
            var box = cell.GetWidget<XZubViewBox>("vb");
            box.showTip = false;
            box.SetItem(id, Items.GetItemCount(id));
            cell.SetActive("chosen", id == itemId);
            box.Object.SetListener(() =>
            {
                Args["itemId"] = id;
                Draw();
            });
        });
        ShowItem(Item.GetSubJsonTree("effect"), OwnedCount > 0 ? "s_install" : "bk_access",
            OwnedCount > 0 && CanBeWorn);
        ShowOrigin();
        SetActive("CompoundBtn", GetIngredients(itemId) is not null);
    }
}
