namespace Movra.Game;

// Reinforcements for the player's troops in an alliance building or wonder.
public partial class WorldController
{
    private readonly Dictionary<string, List<JsonTree>> m_supply_soldiers = [];

    public static string GetPosKey(int k, int x, int y) => $"{k},{x},{y}";

    /// <summary>
    /// Returns the player's own troops that have arrived at a building or wonder. Each entry has "soldier" (a number),
    /// "hero" (levels by id), "lord" and "isPublisher".
    /// </summary>
    public List<JsonTree> CheckCanSupplayTroops(JsonTree? data) => data is null ? []
        : XRallyInfoPanel.GetMembers(data)
            .FindAll(member => member.GetString("uid") == ZubPropController.uidk && member.GetInt("endTime") < Now)
            .ConvertAll(member => CreateOwnTroops(member, data.GetString("publisher.uid") == ZubPropController.uidk));

    /// <summary>Returns a summary of the troops that the player has at a building or wonder.</summary>
    public JsonTree? GetSupplyTroopsFormation(JsonTree? data, int k, int x, int y)
    {
        if (data is null)
            return null;
        var ownTroops = CheckCanSupplayTroops(data);
        var heroes = ownTroops.Select(troops => troops.GetSubJsonTree("hero")).OfType<JsonTree>().ToList();
        var summary = JsonTree.Create(
            "alreadyArriveMineNums", ownTroops.Sum(troops => troops.GetInt("soldier"))
                + GetTargetBuildingSupplyTroopsNums(k, x, y),
            "canSupplyHeroNums", Object.GetZubCityController().GetHeroMarchLimit() - heroes.Sum(levels => levels.Count),
            "lordArrive", ownTroops.LastOrDefault()?.GetInt("lord") ?? 0,
            "isPublisher", ownTroops.Exists(troops => troops.GetBool("isPublisher")),
            "data", data);
        if (heroes.Count > 0)
            summary.SetSubJsonTreeList("hero_list", heroes);
        return summary;
    }

    public List<JsonTree>? GetSupplyTroopList(int k, int x, int y) =>
        m_supply_soldiers.GetValueOrDefault(GetPosKey(k, x, y));

    /// <summary>
    /// Returns the number of soldiers who are on their way to reinforce the player's troops at this position.
    /// </summary>
    public int GetTargetBuildingSupplyTroopsNums(int k, int x, int y) =>
        GetSupplyTroopList(k, x, y)
            ?.Sum(march => CountSoldiers(march.GetSubJsonTree("formation") ?? JsonTree.Empty)) ?? 0;

    /// <summary>
    /// Returns whether the player can reinforce his troops at a position: 0 if he has no troops there, 1 if he can, 2
    /// if other troops are already on their way there.
    /// </summary>
    public int CanSupply(int k, int x, int y)
    {
        return !HasMarch(MarchTo.MARCH_TO_STAY) ? 0 : HasMarch(MarchTo.MARCH_TO_OUT) ? 2 : 1;

        bool HasMarch(MarchTo leg) => marchQueueList.Exists(march =>
            (march.GetInt("marchTo"), march.GetInt("endPosX"), march.GetInt("endPosY")) == ((int)leg, x, y));
    }

    public void UpdateSupplyTroops(string posKey, List<JsonTree>? data)
    {
        if (posKey != "" && data is { Count: > 0 })
            m_supply_soldiers[posKey] = data;
        else
            m_supply_soldiers.Remove(posKey);
    }

    private void OnACK_FILL_SOLDIER(XEvent e) =>
        UpdateSupplyTroops(GetPosKey(e.ps.GetInt("k"), e.ps.GetInt("x"), e.ps.GetInt("y")),
            e.ps.GetSubJsonTreeList("marchList"));

    private JsonTree CreateOwnTroops(JsonTree member, bool isPublisher)
    {
        var troops = JsonTree.Create("soldier", member.GetInt("sum"), "lord", member.GetInt("lord"),
            "isPublisher", isPublisher);
        foreach (var id in member.GetSubJsonTreeList("hero").Select(hero => hero.GetString("k")))
            if (Object.GetHeroController().GetHeroByID(id) is { } hero)
                troops.SetInt("hero." + id, hero.GetInt("lv"));
        return troops;
    }
}
