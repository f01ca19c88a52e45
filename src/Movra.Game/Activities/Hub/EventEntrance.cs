namespace Movra.Game;

/// <summary>An event's icon in the calendar, its banner in the list of events, and the action that opens it.</summary>
internal sealed record EventEntrance(string Icon, string Banner, Action? Open)
{
    public const string PeriodPrefix = "daily_activity_", Expedition = "EXPEDITION", Dig = "INDIAN_ARROWHEADS",
        Rebels = "REBEL";

    private static readonly string[] s_periodIcons =
    [
        "zhanlizhishang", "ziyuanbaozhang", "qianjunwanma", "jiangyuliangcai", "chumoweidao", "chuyouxunfang",
        "langmanmeigui", "aiqingzhiyue", "zhengfenduomiao", "xingyundazhuanpan",
    ];

    private static readonly Dictionary<string, EventEntrance> s_entrances = new()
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

    public static bool IsPeriodEvent(string key) => key.StartsWith(PeriodPrefix, StringComparison.Ordinal);

    /// <summary>
    /// Returns the name of a period event's icon without its prefix, or null if the event has no icon.
    /// </summary>
    public static string? GetPeriodIcon(string id) => s_periodIcons.ElementAtOrDefault(id.AsNumber() - 1);

    public static EventEntrance ForKey(string key) =>
        IsPeriodEvent(key) && key[PeriodPrefix.Length..] is var id && GetPeriodIcon(id) is { } icon
            ? new("btn_" + icon, "period" + id, () => UIDailyActivity.Show(id))
            : s_entrances.GetValueOrDefault(key) ?? new("", "calendar", null);
}
