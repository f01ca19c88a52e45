namespace Movra.Game;

/// <summary>
/// Shows the lord's statistics and his buffs. The part of a buff that comes from the lord himself is in brackets.
/// </summary>
public class UILordMainInfoView : LordScreen
{
    /// <summary>
    /// The type of miscellaneous buffs. It is listed last, and only with the buffs in <see cref="s_show_keys"/>.
    /// </summary>
    private const int MiscellaneousType = 9;

    private static readonly string[] s_show_keys = ["10_hide_corps", "10_march_size"];
    private static readonly string[] s_ignore_keys = ["10_spd_build_res"];

    public static void Show(string Tab) =>
        Lord.ViewLordInfo(reply => Open("LordMainInfoViewUI", "Tab", Tab, "lordData", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        xWidget<UIToggleEx>("Toggle").SetTab(e.ps.GetString("Tab") == "Info" ? "Info" : "Attr");
        Draw(e.ps.GetSubJsonTree("lordData") ?? Lord.lord);
        ScrollToStart("LordInfoLine");
        ScrollToStart("PropertyInfoLine");
    }

    protected override void OnStart()
    {
        base.OnStart();
        // Reloads the profile when buffs change, for example because of a new title or a finished technology.
        RedrawOn(() => Lord.ViewLordInfo(WhileOpen(Draw)), "update_buff", "time_buff");
    }

    private void Draw(JsonTree lord)
    {
        List("LordInfoLine").FillStatistics(lord, 1, 2, 3, 4, 5);
        List("PropertyInfoLine").FillBlocks(
            from type in GetShownBuffTypes()
            where lord.IsSubJsonTree($"buff_info.{type}")
            let lordBuffs = lord.GetSubJsonTree($"lord_buff.{type}")
            select (Text($"type_name_{type}") + (lordBuffs is null ? "" : $"[0C9B0C]{Text("Maincity_146")}[-]"),
                GetBuffLines(type, lord.SubTree($"buff_info.{type}"), lordBuffs ?? JsonTree.Empty)));
    }

    private static IEnumerable<int> GetShownBuffTypes() => ConfigManager.Table("kelda_buff_type").SubTrees()
        .Where(static buff => buff.Row.GetBool("surface_open")).Select(static buff => buff.Row.GetInt("type_show"))
        .Distinct().OrderBy(static type => type == MiscellaneousType);

    private static IEnumerable<(string, string)> GetBuffLines(int type, JsonTree totalBuffs, JsonTree lordBuffs) =>
        from buff in totalBuffs.GetKeys().Except(s_ignore_keys)
        where type != MiscellaneousType || s_show_keys.Contains(buff)
        select (LordViews.GetBuffName(buff),
            FormatBuff(totalBuffs, buff) + (lordBuffs.GetFloat(buff) == 0
                ? "" : $" [0C9B0C]({FormatBuff(lordBuffs, buff)})[-]"));

    private static string FormatBuff(JsonTree buffs, string buff) =>
        (buffs.GetFloat(buff) < 0 ? "" : "+")
            + PropertyFormatMgr.FormatPropValue(buff, buffs.GetFloat(buff), false, true);
}
