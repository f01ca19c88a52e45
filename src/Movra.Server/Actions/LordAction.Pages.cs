using System.Text.Json.Nodes;

namespace Movra.Server;

// The talent pages, each of which is a separate choice of talents.
internal sealed partial class LordAction
{
    private const int MaxPageNameLength = 12;

    private TalentPages Pages => new(Player);

    public void geniusView()
    {
        ReportPage("genius_point", "genius_name");
        Reply["unlock_genius_id"] = Pages.Count + 1;
        Reply["genius_name_list"] = DescribePages(page => page.Text("genius_name"));
    }

    public void geniusPageView()
    {
        Reply["current_page"] = Pages.CurrentNumber;
        Reply["genius_pages_info"] = DescribePages(page => new JsonObject
        {
            ["name"] = page.Text("genius_name"),
            ["used_point"] = page.Int("used_point"),
            ["not_use_point"] = Pages.TotalPoints - page.Int("used_point"),
        });
    }

    public void geniusPageRename() => Pages.Page(Form.Int("page_id"))["genius_name"] =
        Form.Text("name") is { Length: > 0 and <= MaxPageNameLength } name && ActionForm.IsPlain(name)
            ? name
            : throw RefusalException.Impossible();

    public void geniusPageUnlock()
    {
        Pages.Unlock();
        Reply["new_page"] = Pages.Count;
    }

    public void geniusPageSwitch()
    {
        Pages.SwitchTo(Form.Int("page_id"));
        ReportPage("not_use_point", "name");
    }

    private JsonArray DescribePages(Func<JsonObject, JsonNode?> describe) =>
        [.. Enumerable.Range(1, Pages.Count).Select(Pages.Page).Select(describe)];

    private void ReportPage(string pointsKey, string nameKey)
    {
        (Reply[pointsKey], Reply[nameKey]) = (Player.Data.Int("genius_point"), Pages.CurrentPage.Text("genius_name"));
        (Reply["current_page"], Reply["used_point"]) = (Pages.CurrentNumber, Pages.CurrentPage.Int("used_point"));
        Reply["genius"] = Player.Data.GetOrAdd("genius").DeepClone();
    }
}
