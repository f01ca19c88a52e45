using static Movra.Game.MAP_TP;

namespace Movra.Game;

/// <summary>Reads the state of an alliance building from the different records that the server sends.</summary>
public readonly record struct SiteRecord(JsonTree Tree)
{
    private const int Inactive = 1;

    public string BuildId => Tree.GetString("buildId");

    public FlagState Status => (FlagState)Tree.GetInt("status");

    public int Hp => Tree.GetInt("hp");

    public int MaxHp => Tree.GetInt("maxHp") is > 0 and var max ? max
        : ZubUnionController.GetUnionBuildingCfgById(BuildId)
            ?.GetInt(GlobalManager.IS_ANCIENT ? "ancient_hp" : "build_hp") ?? 0;

    /// <summary>The remaining seconds of the construction or repair; 0 while the building burns.</summary>
    public int SecondsLeft => Status == FlagState.FLAG_STATE_FIRE ? 0 : Tree.GetInt("buildLastTime");

    public int BurnSpeed => Tree.GetInt("burnSpeed");

    public bool IsInactive => Tree.GetInt("isActivity") == Inactive;

    /// <summary>The sprite of the durability bar.</summary>
    public string BarSprite => Status switch
    {
        FlagState.FLAG_STATE_NORMAL => "image_cao_lv",
        FlagState.FLAG_STATE_FIRE => "image_cao_hong",
        FlagState.FLAG_STATE_DAMAGE => "image_cao_huang",
        _ => "image_cao_lan",
    };

    public static SiteRecord FromCellDetails(JsonTree reply, MAP_TP type) => new(reply.GetSubJsonTree(type switch
    {
        RES => "mapResDetail",
        GUIDE_RES => "mapGroupOreDetail",
        _ => "mapFlagDetail",
    }) ?? []);

    public static SiteRecord FromBuildingData(JsonTree record, MAP_TP type) =>
        new(record.GetSubJsonTree(type == RES ? "groupResourceInfo" : "flagInfo") ?? JsonTree.Empty);

    public static string GetRules(MAP_TP type) => Localization.Get(type switch
    {
        GUILD_BASE => "desc_forteresse_clan1",
        GUILD_FLAG => "desc_flag_clan1",
        RES => "desc_resource_centre01",
        _ => "clanTerritory_rule1",
    });

    public static void ShowRules(MAP_TP type, string title = "word_ruleDescription") =>
        UIRule.Show(RULE_TYPE.COMMON, GetRules(type), title);

    /// <summary>
    /// Estimates the durability at the time when the construction or repair will have the given number of seconds left.
    /// </summary>
    public float GetHpAt(int secondsLeft) =>
        SecondsLeft < 1 ? Hp : float.Lerp(MaxHp, Hp, Math.Clamp((float)secondsLeft / SecondsLeft, 0, 1));

    public float GetHpFraction(float hp) => MaxHp < 1 ? 0 : hp / MaxHp;

    public string GetHpPercent(float hp) =>
        (100 * GetHpFraction(hp)).ToString("F2", CultureInfo.InvariantCulture) + "%";

    /// <summary>
    /// Returns the text key for how a fire will end, and the time until then, for a building with the given durability.
    /// A fire goes out by itself after the enemies have left.
    /// </summary>
    public (string Key, string Time) GetFireEnd(int hp)
    {
        var speed = Math.Max(1, BurnSpeed);
        var secondsToGoOut = Tree.GetInt("buildLastTime");
        return secondsToGoOut > 0
            ? ("site_goes_out", NumberFormat.Duration(Math.Max(0, secondsToGoOut - (Hp - hp) / speed)))
            : ("site_burns_down", NumberFormat.Duration(BurnSpeed < 1 ? 0 : hp / speed));
    }

    /// <summary>Updates the durability, the remaining time and the burning speed after a speed-up.</summary>
    public void ApplyChanges(JsonTree changes)
    {
        foreach (var key in (ReadOnlySpan<string>)["hp", "buildLastTime", "burnSpeed"])
            if (changes.ContainsKey(key))
                Tree[key] = changes.GetInt(key);
    }
}
