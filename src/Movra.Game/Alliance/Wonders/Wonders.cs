namespace Movra.Game;

/// <summary>What all screens of wonders read from the tables, and draw alike.</summary>
internal static class Wonders
{
    public const string Great = "100";

    public static JsonTree Row(string id) => WorldController.GetWonderCfg(id) ?? JsonTree.Empty;

    public static bool IsAncient(string id) => ConfigManager.GetConfig("kelda_wonder_coordinate", id) is null;

    public static WonderType TypeOf(string id) => (WonderType)Math.Max(1, Row(id).GetInt("type"));

    public static string NameOf(string id) => Localization.Get(Row(id).GetString("name_key"));

    /// <summary>Tells wonders of one name apart.</summary>
    public static string NameAndPlaceOf(string id) =>
        $"{NameOf(id)} ({Row(id).GetInt("pos.x")},{Row(id).GetInt("pos.y")})";

    public static string Percent(float share) => (share * 100).ToString("F2", CultureInfo.InvariantCulture) + "%";

    /// <summary>A fraction as a percentage; a text that is one already stays as it is.</summary>
    public static string ValueOf(JsonTree effect) =>
        effect.GetString("value") is var text && text.Contains('%') ? text : Percent(effect.GetFloat("value"));

    public static IEnumerable<string> Lines(JsonTree effects) =>
        effects.SubTrees()
            .Select(static effect => $"{Localization.Get("buff_name_" + effect.Key)} +{ValueOf(effect.Row)}");

    public static JsonTree TempleEffects(IEnumerable<int> buffs) => TitleController.EffectsOf(
        buffs.Select(static id => WorldController.GetTempleBuff(ConfigManager.GetConfig("temple_buff"), $"{id}"))
            .OfType<JsonTree>());

    public static void ShowPicture(this Picture picture, string id) =>
        picture.Texture = ResourceManager.LoadTexture("texture/wonder/" + Row(id).GetString("pic_key"));

    /// <summary>Fills a kit part "wonderstate". A checkpoint's contest has no end to count to.</summary>
    /// <param name="times">Its "nextOpenTime" and "pkEndTime".</param>
    /// <param name="over">Called when the time that is shown is up: it has opened, or was won.</param>
    public static void ShowState(SceneObject scope, string id, bool isContested, JsonTree times, StdCallbackFunc over)
    {
        var world = GlobalManager.main_actor!.GetWorldController();
        var (icon, text, end) = !isContested
            ? ("icon_hepingzhuangtai", "[6CD14F]" + Localization.Get("Maincity_99"), times.GetInt("nextOpenTime"))
            : world.BridgeSemiState(id) != 0 ? ("icon_bankaifangzhuangtai", "[FFE5C4]" + Localization.Get("semi_open"),
                world.GetBridgeSemiOpenStateEndTime(id))
            : ("icon_zhengduozhuangtai", "[FF0000]" + Localization.Get("Maincity_100"), times.GetInt("pkEndTime"));
        scope.GetWidget<Sprite>("StateIcon").SetSpriteName(icon);
        scope.SetText("State", text + "[-]");
        var left = Math.Max(0, end - TimeMgr.instance.GetTimeStamp());
        scope.SetActive("Timer", end > 0);
        scope.GetWidget<XCountdown>("Timer").StartCountdown(left, left > 0 ? over : null);
    }

    /// <summary>Fills a kit part "wonderrewards".</summary>
    /// <param name="column">"first_reward" or "own_reward"; null for none.</param>
    public static void ShowRewards(SceneObject block, string id, string? column)
    {
        var rewards = column == null ? JsonTree.Empty : Row(id).SubTree(column);
        var isFirst = column == "first_reward";
        block.SetActive(!rewards.IsEmpty);
        block.SetText("rewardTitle", Localization.Get(isFirst ? "reward_first_occupy" : "mail_title_occupy"));
        block.GetWidget<XList>("RewardList").ShowItems(rewards);
        block.Need("firstRewardBtn").SetListener(() => ShowRule(isFirst ? "reward_condition" : "occupy_reward"));
    }

    /// <summary>The honour that holding it brings in the ancient realm, by the keys of its texts.</summary>
    public static List<(string Key, int Value)> HonourOf(string id) =>
    [
        .. from honour in ((string Key, string Column)[])
            [("honor_point_ancient", "honor_personal"), ("alliance_ph", "honor_union"), ("kingdom_ph", "honor_kingdom")]
           where Row(id).GetInt(honour.Column) > 0
           select (honour.Key, Row(id).GetInt(honour.Column)),
    ];

    public static void ShowRule(string key) =>
        UIRule.Show(RULE_TYPE.COMMON, Localization.Get(key), "word_ruleDescription");
}
