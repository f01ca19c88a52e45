namespace Movra.Game;

/// <summary>Reads an opponent's team from the property store of the object that represents him.</summary>
public class OpponentArenaController : XSmartBehaviour
{
    public JsonTree? nobility => ConfigManager.GetConfig("nobility", Store.GetString("arena.nobility"));

    private PropController Store => Object.GetPropController();

    public List<JsonTree> GetTeamHeros() =>
        [.. (Store.GetSubJsonTree("arena.defense_team")?.Keys ?? []).Select(GetHero).OfType<JsonTree>()];

    /// <summary>
    /// Returns one of the opponent's heroes. Values missing in the hero's record come from its table row.
    /// </summary>
    public JsonTree? GetHero(string uid)
    {
        var hero = Store.GetSubJsonTree("hero." + uid);
        hero?.prototype ??= ConfigManager.GetConfig("object", hero.GetString("id"));
        return hero;
    }
}
