namespace Movra.Game;

/// <summary>Looks up wonders in the tables, and draws what several screens about wonders show.</summary>
internal static class Wonders
{
    public const string GreatWonderId = "100";

    public static JsonTree Row(string id) => WorldController.GetWonderCfg(id) ?? JsonTree.Empty;

    public static bool IsAncient(string id) => ConfigManager.GetConfig("kelda_wonder_coordinate", id) is null;

    public static WonderType TypeOf(string id) => (WonderType)Math.Max(1, Row(id).GetInt("type"));

    public static string GetName(string id) => Localization.Get(Row(id).GetString("name_key"));

    /// <summary>Returns the wonder's name with its position, because several wonders have the same name.</summary>
    public static string GetNameAndPosition(string id) =>
        $"{GetName(id)} ({Row(id).GetInt("pos.x")},{Row(id).GetInt("pos.y")})";

    public static string FormatPercent(float fraction) =>
        (fraction * 100).ToString("F2", CultureInfo.InvariantCulture) + "%";

    /// <summary>
    /// Returns an effect's value as a percentage. A text that already has a percent sign is returned unchanged.
    /// </summary>
    public static string FormatValue(JsonTree effect) =>
        effect.GetString("value") is var text && text.Contains('%') ? text : FormatPercent(effect.GetFloat("value"));

    public static IEnumerable<string> FormatEffects(JsonTree effects) =>
        effects.SubTrees()
            .Select(static effect => $"{Localization.Get("buff_name_" + effect.Key)} +{FormatValue(effect.Row)}");

    public static JsonTree GetTempleEffects(IEnumerable<int> buffs) => TitleController.CollectEffects(
        buffs.Select(static id => WorldController.GetTempleBuff(ConfigManager.GetConfig("temple_buff"), $"{id}"))
            .OfType<JsonTree>());

    public static void ShowPicture(this Picture picture, string id) =>
        picture.Texture = ResourceManager.LoadTexture("texture/wonder/" + Row(id).GetString("pic_key"));

    /// <summary>
    /// Shows whether a wonder is contested, and the time until this changes, in the template part "wonderstate". The
    /// countdown is hidden if the end time is unknown.
    /// </summary>
    /// <param name="times">Contains the wonder's "nextOpenTime" and "pkEndTime".</param>
    /// <param name="onEnd">Called after the countdown has ended, because a contest has begun or ended.</param>
    public static void ShowState(SceneObject parent, string id, bool isContested, JsonTree times, StdCallbackFunc onEnd)
    {
        var world = GlobalManager.main_actor!.GetWorldController();
        var (icon, text, endTime) = !isContested
            ? ("icon_hepingzhuangtai", "[6CD14F]" + Localization.Get("Maincity_99"), times.GetInt("nextOpenTime"))
            : world.BridgeSemiState(id) != 0 ? ("icon_bankaifangzhuangtai", "[FFE5C4]" + Localization.Get("semi_open"),
                world.GetBridgeSemiOpenStateEndTime(id))
            : ("icon_zhengduozhuangtai", "[FF0000]" + Localization.Get("Maincity_100"), times.GetInt("pkEndTime"));
        parent.GetWidget<Sprite>("StateIcon").SetSpriteName(icon);
        parent.SetText("State", text + "[-]");
        var left = Math.Max(0, endTime - TimeMgr.instance.GetTimeStamp());
        parent.SetActive("Timer", endTime > 0);
        var timer = parent.GetWidget<XCountdown>("Timer");
        // Waits another second at the end, because the server may be slightly behind.
        timer.StartCountdown(left, left > 0 ? () => timer.DelayCall(1, _ => onEnd()) : null);
    }

    /// <summary>Shows the rewards for holding the wonder, in the template part "wonderrewards".</summary>
    /// <param name="column">"first_reward" or "own_reward", or null to hide the rewards.</param>
    public static void ShowRewards(SceneObject block, string id, string? column)
    {
        var rewards = column == null ? JsonTree.Empty : Row(id).SubTree(column);
        var isFirst = column == "first_reward";
        block.SetActive(!rewards.IsEmpty);
        block.SetText("rewardTitle", Localization.Get(isFirst ? "reward_first_occupy" : "mail_title_occupy"));
        block.GetWidget<XList>("RewardList").ShowItems(rewards);
        block.Need("firstRewardBtn").SetListener(() => ShowRule(isFirst ? "reward_condition" : "occupy_reward"));
    }

    /// <summary>
    /// Returns the honour points for holding the wonder in the ancient realm, each with its text key.
    /// </summary>
    public static List<(string Key, int Value)> GetHonour(string id) =>
    [
        .. from honour in ((string Key, string Column)[])
            [("honor_point_ancient", "honor_personal"), ("alliance_ph", "honor_union"), ("kingdom_ph", "honor_kingdom")]
           where Row(id).GetInt(honour.Column) > 0
           select (honour.Key, Row(id).GetInt(honour.Column)),
    ];

    public static void ShowRule(string key) =>
        UIRule.Show(RULE_TYPE.COMMON, Localization.Get(key), "word_ruleDescription");
}
