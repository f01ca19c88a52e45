using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Draws heroes and items for a player. Clients add the prizes themselves, so replies don't report them as changed
/// goods.
/// </summary>
internal sealed class Tavern(Player player)
{
    private const int FriendPointsPerDraw = 5;

    /// <summary>Seconds until the player can make a single draw without a scroll; 0 if he can now.</summary>
    public long SecondsUntilFree => Math.Max(0, player.ServerData.Long("tavern.free_at") - player.Now);

    public static bool IsAdvanced(int kind) => kind is 3 or 4 or 7 or 8;

    /// <returns>The prizes by their positions, which begin with 1.</returns>
    public JsonObject Draw(int kind)
    {
        var row = player.Tables["f_hero_call"].Tree($"{kind}") ?? throw RefusalException.Impossible();
        var cost = row.Long("cost_num");
        var isAdvanced = IsAdvanced(kind);
        if (kind == 3 && SecondsUntilFree == 0)
            player.ServerData.Set("tavern.free_at", player.Now + player.Tables["kelda_rule"].Long("tavern_free_wait"));
        else
            player.ChangeGoods(row.Text("cost_type"), -cost);
        var drawn = new JsonObject();
        for (var position = 1; position <= (isAdvanced ? cost : cost / FriendPointsPerDraw); position++)
            drawn[$"{position}"] = DrawOne(isAdvanced);
        player.CountDeed(Deed.Draw, drawn.Count, isAdvanced ? "advanced" : "friend");
        return drawn;
    }

    private JsonObject DrawOne(bool isAdvanced)
    {
        var pool = player.Tables["f_lottery_list"][isAdvanced ? "3" : "1"].Members()
            .Select(entry =>
                (Prize: entry.Value!["item"].Amounts().First(), Weight: entry.Value.Long("weight"))).ToList();
        if (isAdvanced)
        {
            // The first scroll always brings a hero, and so does every tenth after it. Heroes whom the player doesn't
            // have yet take precedence.
            var count = player.ServerData.Long("tavern.scrolls");
            player.ServerData.Set("tavern.scrolls", count + 1);
            if (count % player.Tables["kelda_rule"].Long("tavern_sure_hero") == 0)
            {
                pool.RemoveAll(entry => !player.Tables["hero"].ContainsKey(entry.Prize.Id));
                if (pool.Exists(entry => player.FindHero(entry.Prize.Id) == null))
                    pool.RemoveAll(entry => player.FindHero(entry.Prize.Id) != null);
            }
        }
        var (id, amount) = player.Tx.Random.Pick(pool, entry => entry.Weight).Prize;
        if (player.Tables["hero"][id] is { } row)
        {
            if (player.FindHero(id) == null)
                return HeroPrize(player.AddHero(id));
            (id, amount) = (row.Text("soulstone"), player.SummonPrice(id));
        }
        player.ChangeGoodsSilently(id, amount);
        return new JsonObject { ["id"] = id, ["num"] = amount };
    }

    private JsonObject HeroPrize(Hero hero)
    {
        player.RecalculateHeroes();
        return new JsonObject
        {
            ["id"] = hero.Id, ["num"] = 1, ["hero_idu"] = hero.Id, ["sword"] = hero.Power, ["quality"] = hero.Quality,
            ["star"] = hero.Star,
        };
    }
}
