namespace Movra.Game;

/// <summary>How an event is shown in the calendar and in the list, and where it leads.</summary>
internal sealed record EventEntrance(string Icon, string Banner, Action? Open)
{
    public const string Period = "daily_activity_", Expedition = "EXPEDITION", Dig = "INDIAN_ARROWHEADS",
        Rebels = "REBEL";

    private static readonly string[] s_periodIcons =
    [
        "zhanlizhishang", "ziyuanbaozhang", "qianjunwanma", "jiangyuliangcai", "chumoweidao", "chuyouxunfang",
        "langmanmeigui", "aiqingzhiyue", "zhengfenduomiao", "xingyundazhuanpan",
    ];

    private static readonly Dictionary<string, EventEntrance> s_known = new()
    {
        ["LEAGUE"] = new("btn_lianmenghuodong", "period3", UIAllianceActivityMain.ShowUI),
        ["WORLD_BOSS"] = new("btn_baojunlaixi", "period5", UIMonsterInvade.Show),
        ["PUZZLE"] = new("btn_pintuxiaoyouxi", "puzzle", static () => UIActivityDate.Show("PUZZLE")),
        ["PERSONAL_ACTIVITY"] = new("btn_gerenhuodong", "personal", UIPersonalActivity.Show),
        [Dig] = new("btn_wabao", "dig", UIDigTreasure.Show),
        ["DIAMOND_FACTORY"] = new("prop_gems_2", "factory", UIDiamondFactory.Show),
        [Expedition] = new("btn_diguoyuanzheng", "expedition", static () => UIExpedition.Show(true, 0)),
        ["EXPEDITION_A"] = new("", "expedition", null),
        [Rebels] = new("btn_panjunlaixi", "rank1", UIRebellionAttack.Show),
        ["BITEFIGHT"] = new("btn_heiyejianglin", "darkness", UIDarknessActivity.Show),
        ["CROSS_ARENA"] = new("btn_jingjichang", "rank1", static () => UIArenaNew.Show(1)),
        ["ANCIENT_ARENA"] = new("btn_jingjichang", "rank1", static () => UIArenaNew.Show(2)),
        ["ANCIENT"] = new("ancient", "rank3", UIAncientExplain.ShowUI),
        ["ANCIENT_NOTICE"] = new("ancient", "rank3", UIAncientExplain.ShowUI),
        ["CROSS_PERSONAL"] = new("prop_swords", "rank1", static () => UICrossWarRewardInfo.Show("personal")),
        ["CROSS_UNION"] = new("prop_shield", "rank1", static () => UICrossWarRewardInfo.Show("union")),
        ["CROSS_WAR"] = new("prop_war", "rank1", UICrossWarInfo.Show),
    };

    public static bool IsPeriod(string key) => key.StartsWith(Period, StringComparison.Ordinal);

    /// <summary>The end of the names of a period event's icons; null for an id that has none.</summary>
    public static string? PeriodIcon(string id) => s_periodIcons.ElementAtOrDefault(id.AsNumber() - 1);

    public static EventEntrance Of(string key) =>
        IsPeriod(key) && key[Period.Length..] is var id && PeriodIcon(id) is { } icon
            ? new("btn_" + icon, "period" + id, () => UIDailyActivity.Show(id))
            : s_known.GetValueOrDefault(key) ?? new("", "calendar", null);
}
