namespace Movra.Game;

/// <summary>Base of the screens about one military item: what it is, and what it is made of or where it is found.</summary>
public abstract class MilitaryItemScreen : HeroDialog
{
    protected string hero_Id => Args.GetString("hero_Id");

    protected string itemId => Args.GetString("itemId");

    protected int position => Args.GetInt("position");

    protected JsonTree Item => Row("item", itemId);

    protected int Held => Items.GetItemCount(itemId);

    protected bool IsHeroFit => Heroes.GetHeroServerDataByID(hero_Id)?.GetInt("lv") >= Row("hero_mr", itemId).GetInt("need_lv");

    [Callable]
    public void Close() => CloseUI();

    [Callable]
    public void UpdataUI() => Draw();

    protected static void Open(string screen, string hero_Id, string itemId, int position) =>
        UIMgr.instance.ShowUI(screen, JsonTree.Create("hero_Id", hero_Id, "itemId", itemId, "position", position));

    /// <summary>The counts of an item's ingredients; null for one that is only found.</summary>
    protected static JsonTree? Recipe(string id) => Row("hero_mr", id).GetSubJsonTree("need_item");

    /// <summary>Fills the kit part "militaryitem".</summary>
    protected void ShowItem(JsonTree? properties, string button, bool isEnabled, string needColor = "")
    {
        Part<XZubViewBox>("UpInfo/vb").SetItem(itemId, 0, true, true);
        Put("UpInfo/Name", Text(Item.GetString("name")));
        Put("UpInfo/Num", $"{Text("castle_existingQuantity")}  {Held}");
        ShowProperties("MidInfo/list", properties, float.Epsilon);
        Put("DownInfo/desc", Text(Item.GetString("describe")));
        Put("DownInfo/needLv", $"{needColor}{Text("word_WearGrade")} Lv.{Item.GetInt("need_herolv")}");
        Put("BtnLbl", Text(button));
        Enable(xButton("InstallBtn"), isEnabled);
    }

    /// <summary>Fills the kit part "militaryorigin". An item whose first way is a number is compounded; other ways are levels.</summary>
    protected void ShowOrigin()
    {
        var ways = Item.GetStringList("get_way");
        var isCompounded = ways.Count > 0 && int.TryParse(ways[0], CultureInfo.InvariantCulture, out _);
        Part<XZubViewBox>("Origin/UpInfo/vb").SetItem(itemId, 0, true, true);
        Put("DescInfo/name", Text(Item.GetString("name")));
        Reveal("CommpoundContent", isCompounded);
        Reveal("SourceContent", !isCompounded);
        if (isCompounded)
            UpdataCommpoundContent();
        else
            List("SourceContent/list").Fill(ways, ShowSource);
    }

    /// <summary>The item and all that is made on the way to it, each as often as what it goes into takes it.</summary>
    protected virtual void UpdataCommpoundContent()
    {
        List("CommpoundContent/list").Fill(
            Chain(itemId, 1), static (cell, part) => cell.GetWidget<XZubViewBox>("vb")!.SetSuitPart(part.Id, part.Count, 1));

        static IEnumerable<(string Id, int Count)> Chain(string id, int count) => (Recipe(id)?.GetKeys() ?? [])
            .Where(static part => Recipe(part) is not null).SelectMany(part => Chain(part, Recipe(id)!.GetInt(part))).Prepend((id, count));
    }

    private static void ShowSource(SceneObject row, string id)
    {
        var level = ConfigManager.GetConfig("barrier", id) ?? ConfigManager.GetConfig("barrier_elite", id);
        var isOpen = level is not null && Player.GetMainlineController()!.IsLevelActive(level);
        UIGetItem.FillLevel(row, id);
        row.Reveal("LockBtn", !isOpen);
        row.SetListener(isOpen
            ? () => UILevelInfo.Show(level!.GetString("chapter"), id)
            : static () => Tell("copy_tips1"));
    }
}
