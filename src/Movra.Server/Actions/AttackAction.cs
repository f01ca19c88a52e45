using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Formations, arena fights and the campaign. Marches on the world map are handled elsewhere.</summary>
internal sealed partial class AttackAction : GameAction
{
    private const int WallDefence = 100;

    /// <summary>Sets the heroes that defend the wall or an arena, and their positions.</summary>
    public void setFormation()
    {
        if (Form.Int("form") is ArenaDefence or AncientDefence)
        {
            Arena.State["defence"] = Arena.CheckTeam(Form.Tree("form_json"));
            return;
        }
        var places = Form.Tree("form_json").Members()
            .Select(place => (Hero: place.Value.Text("heroidu"), Position: place.Value.Int("hero_pos"))).ToList();
        if (Form.Int("form") != WallDefence
            || places.Any(place => place.Position < 1 || Player.Data.At("heroView.had")?[place.Hero] == null)
            || places.DistinctBy(place => place.Hero).Count() != places.Count
            || places.DistinctBy(place => place.Position).Count() != places.Count
            || places.Count > Player.CurrentBuildingRow(Player.CastleSlot).Int("effect.hero_limit"))
            throw new RefusalException("msg_impossible_check");
        new Wall(Player).View["formation"] = new JsonObject(
            places.Select(place => KeyValuePair.Create(place.Position.ToString(), (JsonNode?)place.Hero)));
        Reply.Set("formation.7.order", places.Select(place => (place.Hero, (long)place.Position)).ToTree());
    }

    public void setSoldierFormation()
    {
        var formation = Form.Int("type", 1, 3);
        if (Tables["field_battle"].Text($"formations.{formation}.tech") is not "" and var tech
            && Player.Data.Int("techView.tech." + tech) < 1)
            throw RefusalException.Impossible();
        Player.Data["soldier_formation"] = formation;
        Reply["soldier_formation"] = formation;
    }

    public void getArmyInfoLog() => Reply["log"] = new JsonArray([.. new Watchtower(Player).Sightings]);

    /// <summary>
    /// Returns the heroes for a monster hunt: those of the last hunt that are at home or, before the first hunt, the
    /// strongest at home. Each hero needs an escort, so a few soldiers allow only a few heroes.
    /// </summary>
    public void viewNPCFormation()
    {
        var last = (Player.ServerData["hunters"] as JsonArray)?.Select(hero => $"{hero}").ToList();
        var escorts = Player.SoldiersAtHome.Sum(kind => kind.Amount) / Tables["kelda_rule"].Long("heros_soldiers");
        Reply["formation"] = new JsonArray([.. Player.Heroes
            .Where(hero => hero.Record.Int("march") == 0 && last?.Contains(hero.Id) != false)
            .OrderByDescending(hero => hero.Power).Take((int)Math.Clamp(escorts, 1, Player.HeroLimit))
            .Select(hero => (JsonNode)hero.Id)]);
    }
}
