namespace Movra.Game;

// Opens tips beside the object that the player is touching.
public partial class UITip
{
    private const string Screen = "TipUI";

    /// <param name="showCanOnEquipHeroList">Has no effect.</param>
    public static void ShowZubItemTip(JsonTree? item, bool showCanOnEquipHeroList)
    {
        if (item is not null)
            Open(item.GetInt("type") == (int)ZUBITEM_TYPE.SOULSTONE ? "zubStoneItem" : "zubItem", item,
                showCanOnEquipHeroList);
    }

    /// <param name="showCanOnEquipHeroList">Has no effect.</param>
    public static void ShowZubItemTip(string id, bool showCanOnEquipHeroList) =>
        ShowZubItemTip(ConfigManager.GetConfig("item", id), showCanOnEquipHeroList);

    /// <summary>Opens or closes the tip about an item.</summary>
    /// <param name="showCanOnEquipHeroList">Has no effect.</param>
    public static void ShowZubItemTip(bool show, JsonTree item, bool showCanOnEquipHeroList)
    {
        if (show)
            ShowZubItemTip(item, false);
        else
            Close();
    }

    public static void ShowZubLordSkillTip(JsonTree item) => Open("zubLordSkill", item);

    public static void ShowZubHeroSkillTip(JsonTree item) => Open("zubHeroSkill", item);

    public static void ShowZubSuitPartTip(JsonTree item) => Open("zubSuitPart", item);

    public static void ShowTextTip(string text) => Open("lbl", text);

    /// <summary>Opens or closes a tip with a text.</summary>
    public static void ShowTextTip(bool show, string str)
    {
        if (show)
            ShowTextTip(str);
        else
            Close();
    }

    /// <param name="effect">The value of each property, by the property's key.</param>
    public static void ShowEffectTip(string txt, JsonTree? effect) =>
        Open("effect", JsonTree.Create("txt", txt, "effect", effect));

    public static void ShowHallowTip(string hallow_id) => Open("hallow", JsonTree.Create("id", hallow_id));

    public static void Close() => UIMgr.instance.CloseUI(Screen);

    private static void Open(string type, object content, bool? showCanOnEquipHeroList = null)
    {
        if (PointerEvents.Current.Pointer.Pressed is not { } touched)
            return;
        var parameters = JsonTree.Create("pos_object", touched, "object", content, "type", type);
        if (showCanOnEquipHeroList is { } showsHeroes)
            parameters["showCanOnEquipHeroList"] = showsHeroes;
        UIMgr.instance.ShowUI(Screen, parameters);
    }
}
