using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A lord's talent pages. The page in use is part of the data that clients know; the others are stored only on the
/// server.
/// </summary>
internal sealed class TalentPages(Player player)
{
    public JsonObject CurrentPage => player.Data.GetOrAdd("genius_page");
    public int CurrentNumber => CurrentPage.Int("current_page");
    public int Count => CurrentPage.Int("unlock_genius_id") - 1;

    /// <summary>The total number of talent points that each page can use.</summary>
    public int TotalPoints => player.Data.Int("genius_point") + CurrentPage.Int("used_point");

    /// <summary>
    /// Adds the talent points for levels reached since the last call. The first call also sets up the first page.
    /// </summary>
    public void AddEarnedPoints()
    {
        CurrentPage["current_page"] ??= 1;
        CurrentPage["unlock_genius_id"] ??= 2;
        var level = player.Data.Int("lord.lv");
        var earned = player.Tables["kelda_genius_point"].Sum(row =>
            Math.Max(0, Math.Min(level, row.Value.Int("lv_up")) - row.Value.Int("lv_low") + 1)
                * row.Value.Int("genius"));
        player.Data["genius_point"] = player.Data.Int("genius_point") + earned - player.ServerData.Int("genius_earned");
        player.ServerData["genius_earned"] = earned;
    }

    /// <summary>Returns the record of a page, which contains its "genius_name" and "used_point".</summary>
    public JsonObject Page(int number) =>
        number == CurrentNumber ? CurrentPage : number >= 1 && number <= Count
            ? player.ServerData.GetOrAdd($"genius_pages.{number}")
            : throw RefusalException.Impossible();

    public void Unlock()
    {
        var price = player.Tables["kelda_genius_funtion"].At($"{Count + 1}.item_num");
        player.ChangeGoods("D", price != null && price.Long("D") >= 0
            ? -price.Long("D") : throw RefusalException.Impossible());
        CurrentPage["unlock_genius_id"] = Count + 2;
    }

    public void SwitchTo(int number)
    {
        if (number == CurrentNumber)
            return;
        var next = Page(number);
        var total = TotalPoints;
        player.ServerData.Set($"genius_pages.{CurrentNumber}", new JsonObject
        {
            ["genius_name"] = CurrentPage.Text("genius_name"),
            ["used_point"] = CurrentPage.Int("used_point"),
            ["genius"] = player.Data.GetOrAdd("genius").DeepClone(),
        });
        (CurrentPage["current_page"], CurrentPage["genius_name"], CurrentPage["used_point"]) =
            (number, next.Text("genius_name"), next.Int("used_point"));
        player.Data["genius"] = next.GetOrAdd("genius").DeepClone();
        player.Data["genius_point"] = total - next.Int("used_point");
        player.Recalculate();
    }
}
