namespace Movra.Game;

/// <summary>Reads an opponent's data for a screen that shows his defence team.</summary>
public sealed class XTwmOpponentPanel : XUIBehaviour
{
    [NotInTemplate]
    public JsonTree opponent { get; set; } = JsonTree.Empty;

    public int rttNo { get; set; }

    [NotInTemplate]
    public StdCallbackFunc? cb { get; set; }

    public JsonTree? nobility => ConfigManager.GetConfig("nobility", opponent.GetString("arena.nobility"));

    private IEnumerable<JsonTree> Heroes => opponent.GetSubJsonTree("hero", JsonTree.Empty)!.Values.OfType<JsonTree>();

    public static List<JsonTree> GetTeamHeros(JsonTree opponentData) =>
    [
        .. opponentData.GetSubJsonTree("twm.defense_team", JsonTree.Empty)!.GetKeys()
            .Select(key => opponentData.GetSubJsonTree("hero." + key)).OfType<JsonTree>()
                .Select(static hero => WithRow(hero)),
    ];

    public static string GetTeamTitle(JsonTree opponentData) => opponentData.GetString("title.activated");

    public static JsonTree? GetTeamBattleSkill(JsonTree opponentData) =>
        opponentData.GetSubJsonTree("war_temple.skill.skills");

    public static string GetTeamCaptain(JsonTree opponentData) => opponentData.GetString("twm.defense_captain");

    public static List<JsonTree> GetTeamArtifact(JsonTree opponentData) =>
        opponentData.GetString("twm.defense_artifact") is { Length: > 0 } id
            && opponentData.GetSubJsonTree("artifact." + id) is { } artifact
            ? [WithRow(artifact, "artifact_" + id)]
            : [];

    public JsonTree GetMasterHero(string master_hero_id) =>
        WithRow(Heroes.FirstOrDefault(hero => hero.GetString("id") == master_hero_id));

    public JsonTree GetFirstHero() => WithRow(Heroes.FirstOrDefault());

    private static JsonTree WithRow(JsonTree? record, string table = "object")
    {
        record?.prototype ??= ConfigManager.GetConfig(table, record.GetString("id"));
        return record ?? new JsonTree();
    }
}
