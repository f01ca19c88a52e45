using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Handles formations, arena fights, the campaign and the event calendar, but no marches on the world map.
/// </summary>
internal sealed partial class AttackAction : GameAction
{
    private const int WallFormationType = 100;

    /// <summary>
    /// Sets the heroes and their positions for the defence of the wall or for the player's defence in an arena.
    /// </summary>
    public void setFormation()
    {
        if (Form.Int("form") is ArenaFormationType or AncientArenaFormationType)
        {
            Arena.State["defence"] = Arena.CheckTeam(Form.Tree("form_json"));
            return;
        }
        var slots = Form.Tree("form_json").Members()
            .Select(slot => (Hero: slot.Value.Text("heroidu"), Position: slot.Value.Int("hero_pos"))).ToList();
        if (Form.Int("form") != WallFormationType
            || slots.Any(slot => slot.Position < 1 || Player.Data.At("heroView.had")?[slot.Hero] == null)
            || slots.DistinctBy(slot => slot.Hero).Count() != slots.Count
            || slots.DistinctBy(slot => slot.Position).Count() != slots.Count
            || slots.Count > Player.CurrentBuildingRow(Player.CastleSlot).Int("effect.hero_limit"))
            throw new RefusalException("msg_impossible_check");
        new Wall(Player).View["formation"] = new JsonObject(
            slots.Select(slot => KeyValuePair.Create(slot.Position.ToString(), (JsonNode?)slot.Hero)));
        Reply.Set("formation.7.order", slots.Select(slot => (slot.Hero, (long)slot.Position)).ToTree());
    }

    public void setSoldierFormation()
    {
        var formation = Form.Int("type", 1, 3);
        if (Tables["field_battle"].Text($"formations.{formation}.tech") is not "" and var tech
            && new Institute(Player).FinishedLevel(tech) < 1)
            throw RefusalException.Impossible();
        Player.Data["soldier_formation"] = formation;
        Reply["soldier_formation"] = formation;
    }

    public void getArmyInfoLog() => Reply["log"] = new JsonArray([.. new Watchtower(Player).Sightings]);

    /// <summary>
    /// Suggests the heroes at home for a monster hunt, the strongest first. After the first hunt, suggests only heroes
    /// who took part in the last one. The number of soldiers at home limits the number of heroes.
    /// </summary>
    public void viewNPCFormation()
    {
        var lastHunters = (Player.ServerData["hunters"] as JsonArray)?.Select(hero => $"{hero}").ToList();
        var maxHeroes = Player.SoldiersAtHome.Sum(kind => kind.Amount) / Tables["kelda_rule"].Long("heros_soldiers");
        Reply["formation"] = new JsonArray([.. Player.Heroes
            .Where(hero => hero.Record.Int("march") == 0 && lastHunters?.Contains(hero.Id) != false)
            .OrderByDescending(hero => hero.Power).Take((int)Math.Clamp(maxHeroes, 1, Player.HeroLimit))
            .Select(hero => (JsonNode)hero.Id)]);
    }
}
