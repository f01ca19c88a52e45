using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>Moves of the city, each for an item or its price.</summary>
internal sealed class MoveMessages : SocketAction
{
    private const string Novice = "TRANSFER_NOVICE";

    public void REQ_MOVE_CITY_RAND_POS() =>
        Move(Turn.Cells.FreePlace(Player.Place.Kingdom, Turn.Dice), Id("itemId") == "TRANSFER_RANDOM");

    public void REQ_MOVE_CITY_FIXED_POS()
    {
        var place = Chosen(Player.Place.Kingdom);
        Move(place, Id("itemId") switch
        {
            "TRANSFER_DESIGNATED" => true,
            "TRANSFER_TEMPLE" => IsTemple(place),
            "TRANSFER_TERRITORY" => Player.AllianceId != 0 && new Claims(Turn).AllianceAt(place) == Player.AllianceId,
            var item => item == Novice && !IsTemple(place),
        });
        if (IsProvince(place))
            new Protection(Player).EndShield();
    }

    public void REQ_MOVE_CITY_FIXED_POS_K()
    {
        var from = Player.Place.Kingdom;
        var to = Body.Int("k");
        if (to == from || Player.IsAbroad || !IsKingdom(to))
            throw Refusal.Impossible();
        if (Turn.Calendar.Running(CrossWar.Event) is not null)
            throw new Refusal("crossbattle_tips3");
        if (Player.AllianceId != 0)
            throw new Refusal("msg_leave_alliance_first");
        new WarFever(Player).NeedCalm();
        Move(Chosen(to), Id("itemId") is Novice or "TRANSFER_IMMIGRANT");
        Throne.Leave(Player, from);
        Alliance.EndApplications(Player);

        bool IsKingdom(int k) => Tables["kingdoms"][k.ToString()] is { } row && row.Int("ancient") == 0;
    }

    private bool IsTemple(Place place) =>
        Terrain.IsTemple(Turn.Cells.TerrainOf(place.Kingdom).IslandAt(place.X, place.Y));

    private bool IsProvince(Place place) =>
        Turn.Cells.TerrainOf(place.Kingdom).GroundAt(place.X, place.Y) == Ground.Province;

    private Place Chosen(int kingdom)
    {
        var place = new Place(kingdom, Body.Int("x"), Body.Int("y"));
        if (!Turn.Cells.IsFree(place))
            throw new Refusal("msg_place_taken");
        if (new Claims(Turn).IsClosed(place))
            throw new Refusal("msg_reach_failed");
        if (IsProvince(place) && new Protection(Player).IsAtPeace)
            throw new Refusal("msg_peace_forest");
        return place;
    }

    private void Move(Place place, bool itemLeadsThere)
    {
        if (!itemLeadsThere)
            throw new Refusal("msg_use_failed");
        if (Turn.Marches.Of(Player.Id).Count > 0)
            throw new Refusal("Maincity_320");
        Hallows.Use(Player, Body.Text("hallowId"), Id("itemId"), 1);
        Player.MoveTo(place);
        Send(AckMoveCityPos, new JsonObject { ["mapCellData"] = new CellViews(Turn).Record(Turn.Cells.At(place)) });
    }
}
