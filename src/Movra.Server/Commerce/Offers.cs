using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// The packs that a player can buy for money, grouped into families by their "type". A family whose rows have a
/// "duration_time" is a series: after <see cref="Open"/>, its packs are sold one after the other until this time is up.
/// A row with a "cycle" of 3, for example, is sold on every third day.
/// </summary>
internal sealed class Offers(Player player)
{
    public const string FirstHero = "ice_woman", Building = "quick", Novice = "hero_special2",
        KingdomSale = "kingdom_sale";
    public const string Flash = "flash", Revenge = "avenge", Recovery = "restore", ReturningPlayer = "back";

    private JsonObject Packs => player.Tables["payment_pc_h5"];

    private long SecondsLeftToday => Calendar.DayStart(player.Now) + Calendar.SecondsPerDay - player.Now;

    public IEnumerable<string> PacksOf(string family) =>
        Packs.Where(pack => pack.Value.Text("type") == family).Select(pack => pack.Key);

    public bool WasOpened(string family) => player.ServerData.Long("offers." + family) > 0;

    public long SecondsLeft(string family) => Math.Max(0, player.ServerData.Long("offers." + family) - player.Now);

    /// <summary>
    /// Returns the pack of a series that is on sale; null if the series isn't open or all its packs are bought.
    /// </summary>
    public string? CurrentPack(string family) =>
        SecondsLeft(family) > 0 ? PacksOf(family).FirstOrDefault(id => GetPurchasesLeft(id) > 0) : null;

    /// <summary>
    /// Returns how often the player can still buy a pack; <see cref="long.MaxValue"/> if there is no limit.
    /// </summary>
    public long GetPurchasesLeft(string id) =>
        Packs[id].Long("limit") is > 0 and var limit ? limit - player.ServerData.Long("bought." + id) : long.MaxValue;

    /// <summary>Opens a series, beginning with its first pack.</summary>
    public void Open(string family)
    {
        foreach (var id in PacksOf(family))
        {
            player.ServerData.Drop("bought." + id);
            player.ServerData.Set("offers." + family, player.Now + Packs[id].Long("duration_time"));
        }
    }

    /// <summary>
    /// Opens a series for a player who has been defeated, unless it is already open, and tells his client.
    /// </summary>
    public void OpenAfterDefeat(string family)
    {
        if (player.IsNpc || SecondsLeft(family) > 0)
            return;
        Open(family);
        // Uses the clock instead of the transaction's time. If the computer slept, the defeat is calculated late, but
        // clients count the seconds from when they receive the message.
        var left =
            player.ServerData.Long("offers." + family) - player.Tx.Services.Clock.GetUtcNow().ToUnixTimeSeconds();
        if (left > 0 && CurrentPack(family) is { } id)
            player.Tx.Pushes.ToPlayer(player.Id, AckReevengePay, new JsonObject
            {
                ["payId"] = id, ["lastTime"] = left, ["type"] = family, ["buyNum"] = GetPurchasesLeft(id),
            });
    }

    public bool IsOnSale(string id) => Packs[id] is { } row && GetPurchasesLeft(id) > 0 && row.Text("type") switch
    {
        "festival" => Themes.IsClaimable(player),
        "boat" => player.Data.Int("boatView.special." + id) is 1 or 3,
        var family when row.Long("duration_time") > 0 => CurrentPack(family) == id,
        _ => row.Long("cycle") is var days
            && (days == 0 || (player.Now / Calendar.SecondsPerDay + long.Parse(id)) % days == 0),
    };

    /// <summary>Returns the packs on sale that have a "page" number, ordered by this number.</summary>
    public JsonArray Pages(Func<JsonNode?, bool> isWanted) =>
    [
        .. Packs.Where(pack => pack.Value.Long("page") > 0 && isWanted(pack.Value) && IsOnSale(pack.Key))
            .OrderBy(pack => pack.Value.Long("page")).Select(pack => new JsonObject
            {
                ["id"] = pack.Key,
                ["last_time"] = pack.Value.Long("daily") == 1 ? SecondsLeftToday : SecondsLeft(pack.Value.Text("type")),
            }),
    ];
}
