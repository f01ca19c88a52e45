using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A lord's talent pages. The page in use is part of the data that clients know; the others are stored only on the
/// server.
/// </summary>
internal sealed class GeniusPages(Player player)
{
    public JsonObject Present => player.Data.GetOrAdd("genius_page");
    public int Current => Present.Int("current_page");
    public int Count => Present.Int("unlock_genius_id") - 1;

    /// <summary>The total number of talent points that each page can use.</summary>
    public int Total => player.Data.Int("genius_point") + Present.Int("used_point");

    /// <summary>Adds the talent points for levels reached since the last call.</summary>
    public void AddEarnedPoints()
    {
        Present["current_page"] ??= 1;
        Present["unlock_genius_id"] ??= 2;
        var level = player.Data.Int("lord.lv");
        var earned = player.Tables["kelda_genius_point"].Sum(row =>
            Math.Max(0, Math.Min(level, row.Value.Int("lv_up")) - row.Value.Int("lv_low") + 1)
                * row.Value.Int("genius"));
        player.Data["genius_point"] = player.Data.Int("genius_point") + earned - player.ServerData.Int("genius_earned");
        player.ServerData["genius_earned"] = earned;
    }

    /// <summary>Returns the record of a page, which contains its "genius_name" and "used_point".</summary>
    public JsonObject Page(int number) =>
        number == Current ? Present : number >= 1 && number <= Count
            ? player.ServerData.GetOrAdd($"genius_pages.{number}")
            : throw RefusalException.Impossible();

    public void Unlock()
    {
        var price = player.Tables["kelda_genius_funtion"].At($"{Count + 1}.item_num");
        player.Change("D", price != null && price.Long("D") >= 0
            ? -price.Long("D") : throw RefusalException.Impossible());
        Present["unlock_genius_id"] = Count + 2;
    }

    public void SwitchTo(int number)
    {
        if (number == Current)
            return;
        var next = Page(number);
        var total = Total;
        player.ServerData.Set($"genius_pages.{Current}", new JsonObject
        {
            ["genius_name"] = Present.Text("genius_name"),
            ["used_point"] = Present.Int("used_point"),
            ["genius"] = player.Data.GetOrAdd("genius").DeepClone(),
        });
        (Present["current_page"], Present["genius_name"], Present["used_point"]) =
            (number, next.Text("genius_name"), next.Int("used_point"));
        player.Data["genius"] = next.GetOrAdd("genius").DeepClone();
        player.Data["genius_point"] = total - next.Int("used_point");
        player.Recalculate();
    }
}
