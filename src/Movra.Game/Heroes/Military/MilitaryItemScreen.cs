namespace Movra.Game;

/// <summary>
/// Base of the screens about one military item: a medal or one of its ingredients. They show the item's effects, and
/// how to craft or find it.
/// </summary>
public abstract class MilitaryItemScreen : HeroDialog
{
    private const int MaxShownStages = 2;

    /// <summary>The value in the column "get_way" that means that the item can be bought with diamonds.</summary>
    private const string Purchase = "7";

    protected string hero_Id => Args.GetString("hero_Id");

    protected string itemId => Args.GetString("itemId");

    protected int position => Args.GetInt("position");

    private static MainlineController Campaign => Player.GetMainlineController();

    protected JsonTree Item => Row("item", itemId);

    protected int OwnedCount => Items.GetItemCount(itemId);

    protected bool IsWorn => HeroController.GetHeroEquip(hero_Id, HeroController.MedalSlot)?.GetString("id") == itemId;

    /// <summary>
    /// Whether the chosen hero may wear the item. If no hero is chosen, whether any hero may wear it.
    /// </summary>
    protected bool CanBeWorn => hero_Id.Length == 0
        ? Heroes.Any(hero => HeroController.CanWearMedal(hero, itemId))
        : HeroController.CanWearMedal(Heroes.GetHeroServerDataByID(hero_Id), itemId);

    [Callable]
    public void Close() => CloseUI();

    [Callable]
    public void UpdataUI() => Draw();

    protected static void OpenFor(string screen, string hero_Id, string itemId, int position) =>
        UIMgr.instance.ShowUI(screen, JsonTree.Create("hero_Id", hero_Id, "itemId", itemId, "position", position));

    /// <summary>
    /// Returns how many of each ingredient an item takes, by the ingredient's id. Returns null if the item can't be
    /// crafted.
    /// </summary>
    protected static JsonTree? GetIngredients(string id) => Row("hero_mr", id).GetSubJsonTree("need_item");

    /// <summary>
    /// Fills the template "militaryitem": shows the item, its attributes, and the button to put it on or take it off.
    /// </summary>
    protected void ShowItem(JsonTree? properties, string button, bool isEnabled, string needColor = "")
    {
        xWidget<XZubViewBox>("UpInfo/vb").SetItem(itemId, 0, true, true);
        SetText("UpInfo/Name", Text(Item.GetString("name")));
        SetText("UpInfo/Num", $"{Text("castle_existingQuantity")}  {OwnedCount:N0}");
        ShowProperties("MidInfo/list", properties, float.Epsilon);
        SetText("DownInfo/desc", Text(Item.GetString("describe")));
        SetText("DownInfo/needLv", $"{needColor}{Text("word_WearGrade")} Lv.{Item.GetInt("need_herolv")}");
        SetText("BtnLbl", Text(IsWorn ? "hero_btn_take_off" : button));
        xButton("InstallBtn").SetEnabled(isEnabled || IsWorn);
        OnTap("InstallBtn", ToggleWorn);
    }

    /// <summary>Puts the item on or takes it off. If no hero is chosen yet, opens the list of heroes instead.</summary>
    private void ToggleWorn()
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
    /// Fills the template "militaryorigin". If the first value in "get_way" is a number, the item is crafted and its
    /// ingredients are shown. Otherwise the values are campaign stages where the item can be won, and <see
    /// cref="Purchase"/> if it can also be bought.
    /// </summary>
    protected void ShowOrigin()
    {
        var ways = Item.GetStringList("get_way");
        var isCrafted = ways.Count > 0 && int.TryParse(ways[0], CultureInfo.InvariantCulture, out _);
        xWidget<XZubViewBox>("Origin/UpInfo/vb").SetItem(itemId, 0, true, true);
        SetText("DescInfo/name", Text(Item.GetString("name")));
        SetActive("CommpoundContent", isCrafted);
        SetActive("SourceContent", !isCrafted);
        if (isCrafted)
            UpdataCommpoundContent();
        else
            List("SourceContent/list").Fill(RemainingSources(ways), ShowSource);
    }

    /// <summary>
    /// Lists the item and those ingredients that have to be crafted too. Each ingredient is shown with the number that
    /// is needed for one unit of the item made from it.
    /// </summary>
    protected virtual void UpdataCommpoundContent()
    {
        List("CommpoundContent/list").Fill(
            CraftedParts(itemId, 1),
            static (cell, part) => cell.GetWidget<XZubViewBox>("vb").SetSuitPart(part.Id, part.Count, 1));

        static IEnumerable<(string Id, int Count)> CraftedParts(string id, int count) =>
            (GetIngredients(id)?.GetKeys() ?? [])
            .Where(static part => GetIngredients(part) is not null)
            .SelectMany(part => CraftedParts(part, GetIngredients(id)!.GetInt(part)))
            .Prepend((id, count));
    }

    /// <summary>
    /// Returns the next campaign stages where the item can be won, at most two, and the purchase if there is one.
    /// Leaves out completed stages, because only the first victory gives the item.
    /// </summary>
    private static IEnumerable<string> RemainingSources(List<string> ways)
    {
        var remaining = ways.FindAll(static way => !Campaign.IsPassLevel(way));
        return remaining.FindAll(static way => way != Purchase).Take(MaxShownStages)
            .Concat(remaining.FindAll(static way => way == Purchase));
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
        UIGetItem.ShowLevel(row, id);
        row.SetListener(isOpen
            ? () => UILevelInfo.Show(
                (ConfigManager.GetConfig("barrier", id) ?? Row("barrier_elite", id)).GetString("chapter"), id)
            : static () => ShowMessage("copy_tips1"));
    }
}
