/*
 * Requests the title holders and draws a row for each title. OnShow and member changes both lead
 * to Request, whose reply replaces Holders before the list is refilled, so that Draw and the
 * subclasses' handlers work on the latest reply. Subclasses set the order of the rows with
 * TitleIds and can extend Draw.
 */
namespace Movra.Game;

/// <summary>Base class of the screens that list the alliance's titles with their holders and effects.</summary>
public abstract class XUnionTitlesUI : XUnionUI
{
    private const int MaxBuffs = 2;

    protected static JsonTree Titles => ConfigManager.GetConfig("union_title") ?? JsonTree.Empty;

    protected override bool IsForMembers => true;

    /// <summary>The record of each title's holder, by title id.</summary>
    protected JsonTree Holders { get; private set; } = [];

    protected abstract List<string> TitleIds { get; }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Request();
    }

    protected override void OnStart()
    {
        base.OnStart();
        ReloadOnMemberChange(Request);
    }

    protected static string GetTitleName(string id) => Text(Titles.GetString(id + ".1.key"));

    private void Request() => Union.ReqGroupTitleView(reply =>
    {
        Holders = reply.GetSubJsonTree("title_list") ?? [];
        // The rows come from the configured titles and not from the reply, so a title that nobody
        // holds still gets a row, drawn from an empty record.
        xWidget<XList>("xlist").Refill(TitleIds,
            (row, id) => Draw(row, id, Holders.GetSubJsonTree(id) ?? JsonTree.Empty));
    });

    protected virtual void Draw(SceneObject row, string id, JsonTree holder)
    {
        var buffs = Titles.GetSubJsonTree(id)!.Values.OfType<JsonTree>();
        var left = holder.GetInt("e_t") - Now;
        row.SetSprite("icon", "union_title_" + id);
        row.SetText("name", GetTitleName(id));
        row.SetText("owner",
            holder.GetString("name") == "" ? "" : UnionTexts.Format("Maincity_92", UnionTexts.Escaped(holder, "name")));
        // The limit applies to the texts of all entries together: if the first entry gives three,
        // only two of those appear and later entries add nothing.
        row.SetText("buff",
            string.Join('\n', buffs.SelectMany(static entry => UnionTexts.FormatBuffs(entry, "0%")).Take(MaxBuffs)));
        row.SetActive("timeSp", left > 0);
        if (left > 0)
            row.GetWidget<XCountdown>("timeSp").StartCountdown(left, XCountdown.GetModeBySeconds(left),
                () => row.SetActive("timeSp", false));
    }
}
