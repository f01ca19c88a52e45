namespace Movra.Game;

/// <summary>Reads an opponent's team from the store of the object that stands for him.</summary>
public class OpponentArenaController : XSmartBehaviour
{
    public JsonTree? nobility => ConfigManager.GetConfig("nobility", Store.GetString("arena.nobility"));

    private PropController Store => Object.GetPropController();

    public List<JsonTree> GetTeamHeros() =>
        [.. (Store.GetSubJsonTree("arena.defense_team")?.Keys ?? []).Select(GetHero).OfType<JsonTree>()];

    /// <summary>What the hero's record lacks comes from his row.</summary>
    public JsonTree? GetHero(string uid)
    {
        var hero = Store.GetSubJsonTree("hero." + uid);
        hero?.prototype ??= ConfigManager.GetConfig("object", hero.GetString("id"));
        return hero;
    }
}
