namespace Movra.Game;

/// <summary>
/// Base of the screens about one military item: what it is, and what it is made of or where it is found.
/// </summary>
public abstract class MilitaryItemScreen : HeroDialog
{
    private const int MaxLevels = 2;

    /// <summary>The way of an item that is sold for diamonds.</summary>
    private const string Purchase = "7";

    protected string hero_Id => Args.GetString("hero_Id");

    protected string itemId => Args.GetString("itemId");

    protected int position => Args.GetInt("position");

    private static MainlineController Campaign => Player.GetMainlineController();

    protected JsonTree Item => Row("item", itemId);

    protected int Held => Items.GetItemCount(itemId);

    protected bool IsWorn => HeroController.GetHeroEquip(hero_Id, HeroController.MedalSlot)?.GetString("id") == itemId;

    /// <summary>While no hero is chosen, any of them will do.</summary>
    protected bool IsHeroFit => hero_Id.Length == 0
        ? Heroes.Any(hero => HeroController.MayWearMedal(hero, itemId))
        : HeroController.MayWearMedal(Heroes.GetHeroServerDataByID(hero_Id), itemId);

    [Callable]
    public void Close() => CloseUI();

    [Callable]
    public void UpdataUI() => Draw();

    protected static void OpenFor(string screen, string hero_Id, string itemId, int position) =>
        UIMgr.instance.ShowUI(screen, JsonTree.Create("hero_Id", hero_Id, "itemId", itemId, "position", position));

    /// <summary>The counts of an item's ingredients; null for one that is only found.</summary>
    protected static JsonTree? Recipe(string id) => Row("hero_mr", id).GetSubJsonTree("need_item");

    /// <summary>Fills the kit part "militaryitem".</summary>
    protected void ShowItem(JsonTree? properties, string button, bool isEnabled, string needColor = "")
    {
        xWidget<XZubViewBox>("UpInfo/vb").SetItem(itemId, 0, true, true);
        SetText("UpInfo/Name", Text(Item.GetString("name")));
        SetText("UpInfo/Num", $"{Text("castle_existingQuantity")}  {Held:N0}");
        ShowProperties("MidInfo/list", properties, float.Epsilon);
        SetText("DownInfo/desc", Text(Item.GetString("describe")));
        SetText("DownInfo/needLv", $"{needColor}{Text("word_WearGrade")} Lv.{Item.GetInt("need_herolv")}");
        SetText("BtnLbl", Text(IsWorn ? "hero_btn_take_off" : button));
        xButton("InstallBtn").SetEnabled(isEnabled || IsWorn);
        OnTap("InstallBtn", Install);
    }

    /// <summary>Puts the item on, or takes it off. Where no hero was chosen, the player chooses him now.</summary>
    private void Install()
    {
        if (hero_Id.Length == 0)
        {
            CloseUI();
            UIAllHeroList.Show();
        }
        else if (IsWorn)
        {
            Heroes.DelEquip(hero_Id, HeroController.MedalSlot, WhileOpen(_ => Draw()));
        }
        else
        {
            Heroes.SetEquip(hero_Id, HeroController.MedalSlot, JsonTree.Create("id", itemId, "unid", itemId),
                WhileOpen(_ => Draw()));
        }
    }

    /// <summary>
    /// Fills the kit part "militaryorigin". An item whose first way is a number is compounded; other ways are levels.
    /// </summary>
    protected void ShowOrigin()
    {
        var ways = Item.GetStringList("get_way");
        var isCompounded = ways.Count > 0 && int.TryParse(ways[0], CultureInfo.InvariantCulture, out _);
        xWidget<XZubViewBox>("Origin/UpInfo/vb").SetItem(itemId, 0, true, true);
        SetText("DescInfo/name", Text(Item.GetString("name")));
        SetActive("CommpoundContent", isCompounded);
        SetActive("SourceContent", !isCompounded);
        if (isCompounded)
            UpdataCommpoundContent();
        else
            List("SourceContent/list").Fill(WaysLeft(ways), ShowSource);
    }

    /// <summary>The item and all that is made on the way to it, each as often as what it goes into takes it.</summary>
    protected virtual void UpdataCommpoundContent()
    {
        List("CommpoundContent/list").Fill(
            Chain(itemId, 1),
            static (cell, part) => cell.GetWidget<XZubViewBox>("vb").SetSuitPart(part.Id, part.Count, 1));

        static IEnumerable<(string Id, int Count)> Chain(string id, int count) => (Recipe(id)?.GetKeys() ?? [])
            .Where(static part => Recipe(part) is not null).SelectMany(part => Chain(part, Recipe(id)!.GetInt(part)))
            .Prepend((id, count));
    }

    /// <summary>The next levels that have the item, which is for their first win only, and how to buy it.</summary>
    private static IEnumerable<string> WaysLeft(List<string> ways)
    {
        var left = ways.FindAll(static way => !Campaign.IsPassLevel(way));
        return left.FindAll(static way => way != Purchase).Take(MaxLevels)
            .Concat(left.FindAll(static way => way == Purchase));
    }

    private void ShowSource(SceneObject row, string id)
    {
        var isOpen = id == Purchase || id == Campaign.GetLatestLevel();
        row.SetActive("LockBtn", !isOpen);
        if (id == Purchase)
        {
            row.GetWidget<Sprite>("Icon").SetSpriteName("diamond");
            row.SetText("ChapterTip", Text("get_way_" + id));
            row.SetText("ChapterName", $"{EquipController.GetItemSellPrice(itemId)?.GetInt("D_purchase"):N0}");
            row.SetListener(() => UIBuyItems.ShowUI(itemId, 1, null, Vector3.Zero));
            return;
        }
        UIGetItem.FillLevel(row, id);
        row.SetListener(isOpen
            ? () => UILevelInfo.Show(
                (ConfigManager.GetConfig("barrier", id) ?? Row("barrier_elite", id)).GetString("chapter"), id)
            : static () => ShowMessage("copy_tips1"));
    }
}
