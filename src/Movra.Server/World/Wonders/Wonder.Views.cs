using System.Text.Json.Nodes;

namespace Movra.Server;

// A wonder's buffs, and its JSON for clients.
internal sealed partial class Wonder
{
    private const int ConnectedOnly = 2;

    /// <summary>
    /// The buffs for the holder's members. Wonders that close once they are won give none while they are open, except
    /// temples.
    /// </summary>
    public IEnumerable<JsonObject> Buffs
    {
        get
        {
            var isTemple = Type == WonderType.Temple;
            var factor = !isTemple && IsMonopoly ? 1 + Row.Double("monopoly_effect") : 1;
            return from row in isTemple ? TempleBuffs : TitleBuffs
                   from effect in row.At("effect_show").Members()
                   select new JsonObject { [$"{row.Int("target_f")}_{effect.Key}"] = factor * (double)effect.Value! };
        }
    }

    private IEnumerable<JsonNode?> TempleBuffs =>
        _tx.Tables["temple_buff"].Select(group => group.Value![Cell.Data.Text("buff")]);

    private IEnumerable<JsonNode?> TitleBuffs
    {
        get
        {
            if (ClosesWhenWon && IsOpen)
                return [];
            var titles = _tx.Tables[IsAncient ? "ancient_title" : "kelda_kingdom_title_new"];
            return titles[Id].Members().Select(entry => entry.Value)
                .Where(row => row.Int("buff_effect") != ConnectedOnly || IsConnected);
        }
    }

    /// <summary>
    /// Whether the holder has all wonders of this type in the kingdom; always false for types that give no bonus for
    /// it.
    /// </summary>
    private bool IsMonopoly
    {
        get
        {
            if (HolderId == 0 || Row.Double("monopoly_effect") <= 0)
                return false;
            var wonders = _tx.Tables[_tx.Tables["kingdoms"].Text($"{Place.Kingdom}.wonders")];
            var held = HeldBy(_tx, HolderId).Count(other => other.Type == Type && other.Place.Kingdom == Place.Kingdom);
            return held == wonders.Count(row => row.Value.Int("type") == (int)Type);
        }
    }

    /// <summary>Whether an active fort or flag of the holder adjoins the wonder's land.</summary>
    private bool IsConnected => HolderId != 0 && _tx.Cells.Where(
        "alliance = @0 AND kind IN (@1, @2) AND kingdom = @3 AND ABS(x - @4) + ABS(y - @5) <= @6",
        HolderId, (int)CellKind.Fort, (int)CellKind.Flag, Place.Kingdom, Place.X, Place.Y,
        2 * Row.Int("size") + LandClaims.MaxReach).Exists(LandClaims.IsActive);

    private JsonArray BuffIds => Cell.Data.Int("buff") is > 0 and var buff ? [buff] : [];

    /// <param name="stateKey">The key under which the message says whether the wonder is open.</param>
    public JsonObject GetTimes(string stateKey) =>
        new() { [stateKey] = IsOpen ? 1 : 0, ["nextOpenTime"] = NextOpening, ["pkEndTime"] = ContestEnd };

    /// <summary>Returns the details that the panel of the wonder's cell shows.</summary>
    public JsonObject GetDetails()
    {
        var detail = GetTimes("state");
        var lord = _tx.Lords.Find(LeaderId);
        detail.Merge(new JsonObject
        {
            ["id"] = Id, ["type"] = (int)Type, ["kid"] = Place.Kingdom, ["name"] = lord?.Name ?? "",
            ["uid"] = lord?.Uidk ?? "", ["head"] = lord?.Looks.Text("head") ?? "",
            // 1 stands for "first_reward", 0 for "own_reward". 2 hides the reward, because each contest has only one.
            ["showReward"] = !Cell.Data.ContainsKey("won") ? 1 : IsOpen && IsWon ? 2 : 0,
        });
        return detail;
    }

    /// <summary>Returns the wonder's entry in the record of the alliance that holds it.</summary>
    public JsonObject GetAllianceEntry()
    {
        var entry = GetTimes("status");
        entry.Merge(new JsonObject
        {
            ["wonderId"] = Id, ["kid"] = Place.Kingdom, ["type"] = (int)Type, ["isAlone"] = IsMonopoly ? 1 : 0,
            ["inConnect"] = IsConnected ? 1 : 0, ["isOccupy"] = 1, ["buff_ids"] = BuffIds,
        });
        return entry;
    }

    /// <summary>
    /// Returns the wonder's entry in the list of a city's buffs; null unless it is a temple that has been won.
    /// </summary>
    public JsonObject? TempleEntry() =>
        Cell.Data.Int("buff") is > 0 and var buff
            ? new JsonObject { ["wonderId"] = Id, ["uniqueId"] = $"{Id}_{buff}" }
            : null;

    /// <summary>Returns what the wonder's own screen shows.</summary>
    public JsonObject View()
    {
        var view = GetDetails();
        var holder = Alliance.Find(_tx, HolderId);
        view.Merge(GetAllianceEntry());
        view.Merge(new JsonObject
        {
            ["k"] = Place.Kingdom, ["x"] = Place.X, ["y"] = Place.Y, ["gid"] = holder == null ? "" : $"{HolderId}",
            ["gName"] = holder?.Name,
            ["gSName"] = holder?.Tag, ["gImg"] = holder?.Settings.Text("g_img"), ["gKid"] = holder?.Kingdom,
            ["is_king"] = LeaderId != 0 && LeaderId == Throne.KingOf(_tx, Place.Kingdom) ? 1 : 0,
            ["show_reward"] = view.Int("showReward"), ["temple_npc"] = HolderId == 0 ? 1 : 0,
            ["temple_list"] = new JsonObject(AllOf(_tx, Place.Kingdom).Where(other => other.Type == WonderType.Temple)
                .Select(temple => KeyValuePair.Create(temple.Id, (JsonNode?)new JsonArray(temple.NextBuffId)))),
        });
        return view;
    }

    /// <summary>Returns the garrison. While it is empty, the first army on its way is shown as the leader's.</summary>
    public JsonObject GarrisonView()
    {
        var view = new JsonObject { ["k"] = Place.Kingdom, ["wonderId"] = Id };
        var armies = Garrison.Concat(Incoming).ToList();
        if (armies.Count == 0)
            return view;
        view["publisher"] = armies[0].MemberView();
        view.Set("publisher.total", Math.Max(Capacity, armies[0].Army.Size));
        view["participant"] = new JsonArray([.. armies.Skip(1).Select(march => march.MemberView())]);
        return view;
    }
}
