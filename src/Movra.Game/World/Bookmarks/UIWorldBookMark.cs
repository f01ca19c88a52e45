/*
 * Edits the bookmark of the map cell whose k, x and y come in the "data" argument. A personal tab
 * saves the chosen kind, and an alliance tab saves a flag and requires a rank. Draw picks the
 * first tab and ShowTab fills it; the button handlers later read markType, m_flag and the text
 * inputs. ZubBookMarkController does the saving and removing, and its callback closes the screen.
 */
using static Movra.Game.ZubBookMarkController;

namespace Movra.Game;

/// <summary>Bookmarks a cell of the map for the player or, if his rank is high enough, for his alliance.</summary>
public class UIWorldBookMark : WorldScreen
{
    /// <summary>The lowest rank that may set the alliance's bookmarks.</summary>
    public const int DeputyRank = 8;

    private const int FlagCount = 10;

    private enBookmark markType = enBookmark.Fave;
    /// <summary>
    /// Counts from 1 to FlagCount; ShowTab resets it to the alliance mark's flag, or to 1 without
    /// such a mark.
    /// </summary>
    private int m_flag;

    private JsonTree data => Args.GetSubJsonTree("data") ?? JsonTree.Empty;

    private static ZubBookMarkController bookmarkCtl => Player.Need<ZubBookMarkController>();

    private JsonTree? AllianceMark =>
        bookmarkCtl.GetMarkData(data.GetInt("k"), data.GetInt("x"), data.GetInt("y"), enBookmark.Union);

    public static void Show(JsonTree data) => Open("WorldBookMarkUI", "data", data);

    protected override void OnStart()
    {
        base.OnStart();
        // With two tabs, both arrows do the same: they open the alliance tab while mapMark is
        // active, and the personal tab otherwise.
        foreach (var arrow in (string[])["left", "right"])
            OnTap(arrow, () => ShowTab(xSubObject("mapMark").ActiveSelf));
        // The children's names must parse as enBookmark members, and ChooseKind compares the same
        // names to highlight the choice.
        foreach (var kind in xSubOjects(xSubObject("SelectMarkType")))
            kind.SetListener(() => ChooseKind(Enum.Parse<enBookmark>(kind.Name)));
        List("flagList").Fill(Enumerable.Range(1, FlagCount), (cell, flag) =>
        {
            cell.GetWidget<Sprite>("icon").SetSpriteName($"mapFlag_{flag}");
            cell.SetListener(() => ChooseFlag(flag));
        });
        OnTap("SureBtn", () => Save(markType, "NameBg", 0));
        OnTap("okBtn", () => RunIfDeputy(() => Save(enBookmark.Union, "flagStrBg", m_flag)));
        OnTap("delBtn",
            () =>
                RunIfDeputy(() =>
                    bookmarkCtl.RemoveBookmark(AllianceMark?.GetString("field") ?? "", (int)enBookmark.Union, _ =>
                {
                    ShowMessage("word_deleteSuccess");
                    CloseUI();
                })));
    }

    protected override void Draw()
    {
        // The arrows are hidden without the rank or on the old map, which keeps the player on the
        // personal tab.
        var isDeputy = Union.status >= DeputyRank && GlobalManager.IS_NEW_MAP;
        SetActive("left", isDeputy);
        SetActive("right", isDeputy);
        SetText("ResPointPos", PositionText(data));
        ShowTab(isDeputy);
    }

    /// <summary>
    /// Refills both inputs and the flag, so switching tabs discards unsaved text. The chosen kind
    /// survives, because markType is passed back to ChooseKind.
    /// </summary>
    private void ShowTab(bool isAllianceTab)
    {
        SetText("title", Text(isAllianceTab ? "mark_alliance" : "tag_function_6"));
        SetActive("mapMark", !isAllianceTab);
        SetActive("unionMark", isAllianceTab);
        SetActive("delBtn", AllianceMark != null);
        SetText("ResPointName", Markup.Escape(DefaultName()));
        xWidget<TextInput>("NameBg").Text = DefaultName();
        xWidget<TextInput>("flagStrBg").Text = AllianceMark?.GetString("name") ?? "";
        ChooseKind(markType);
        ChooseFlag(AllianceMark?.GetInt("img") ?? 1);
    }

    private string DefaultName()
    {
        var cell = World.GetMapGridData(data.GetInt("k"), data.GetInt("x"), data.GetInt("y")) ?? JsonTree.Empty;
        var (id, level) = (cell.GetString("info.id"), cell.GetInt("lv"));
        // A city with gN "AB" and uN "Tom" gives "[AB]Tom", or just "Tom" if gN is empty. Monsters
        // and wonders without a configuration row fail their guard and get the general map_type_0
        // text.
        return cell.CellType() switch
        {
            MAP_TP.CITY or MAP_TP.HOLD => (cell.GetString("gN") is { Length: > 0 } tag ? $"[{tag}]" : "")
                + cell.GetString("uN"),
            MAP_TP.RES => Text("res_point_" + id)
                + (WorldController.IsUnionRes((ResType)cell.IdNumber()) ? "" : $" Lv.{level}"),
            MAP_TP.NPC when WorldController.GetMonsterCfg(cell.GetInt("info.type"), level) is { } row =>
                $"{Text(row.GetString("name_key"))} Lv:{level}",
            MAP_TP.BOSS => Text(id) + (id == WorldController.RebelLair ? "" : $" Lv:{level}"),
            MAP_TP.WONDER when WorldController.GetWonderCfg(id) is { } row => Text(row.GetString("name_key")),
            MAP_TP.GUILD_BASE or MAP_TP.GUILD_FLAG => ZubUnionController.GetUnionBuildingName(
                data.GetString("mapFlagDetail.buildId")),
            MAP_TP.GUIDE_RES => Text("word_clan_mine"),
            _ => Text("map_type_0"),
        };
    }

    private void ChooseKind(enBookmark kind)
    {
        markType = kind;
        foreach (var choice in xSubOjects(xSubObject("SelectMarkType")))
            choice.SetActive("chosen", choice.Name == $"{kind}");
    }

    private void ChooseFlag(int flag)
    {
        m_flag = flag;
        // Flags count from 1 but list indexes from 0, so flag 3 highlights the cell at index 2.
        foreach (var (index, choice) in List("flagList").Index())
            choice.Object.SetActive("chosen", index + 1 == flag);
    }

    /// <summary>
    /// Checks the rank again at the tap, as it may have changed since Draw; a player below it loses
    /// the screen.
    /// </summary>
    private void RunIfDeputy(Action act)
    {
        if (Check(Union.status >= DeputyRank, "msg_limite_chef"))
            act();
        else
            CloseUI();
    }

    /// <summary>
    /// SetBookMark may first ask to confirm replacing a personal mark, so the screen stays open
    /// until the save is answered.
    /// </summary>
    private void Save(enBookmark type, string inputName, int flag) => bookmarkCtl.SetBookMark(
        JsonTree.Create(
            "k", data.GetInt("k"), "x", data.GetInt("x"), "y", data.GetInt("y"), "name",
            xWidget<TextInput>(inputName).Text,
            "type", (int)type, "img", flag),
        _ => CloseUI());
}
