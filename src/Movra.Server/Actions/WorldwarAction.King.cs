using System.Text.Json.Nodes;

namespace Movra.Server;

// The king's powers. Each act is answered with the view that it has changed.
internal sealed partial class WorldwarAction
{
    private const int NoticesADay = 3, LongestNotice = 300;

    private int Viewed =>
        Tables["kingdoms"].ContainsKey($"{Form.Number("k")}") ? Form.Number("k") : throw Refusal.Impossible();

    /// <summary>The player's kingdom, if he is its king.</summary>
    private int Ruled =>
        Throne.KingOf(Turn, Player.Home.Kingdom) == Player.Id
            ? Player.Home.Kingdom
            : throw new Refusal("msg_king_only");

    public void kingdomTitleView() => ListTitles(Viewed);

    /// <summary>The title leaves whoever had it, and takes the place of the lord's own.</summary>
    public void kingdomTitle()
    {
        var lord = Subject();
        var title = GrantedTitle();
        if (lord == Player)
            throw new Refusal("msg_king_himself");
        Court.Revoke(Turn, Ruled, title);
        Throne.SetTitle(lord, title);
        lord.Own[Court.Grant] = new JsonObject
        {
            ["titleGrantTime"] = $"{Now}", ["titleGrantName"] = Player.Name,
            ["titleGrantGroup"] = Player.Alliance?.Tag ?? "",
        };
        Turn.Lords.Write(LordSummary.Of(lord));
        Letters.Notify(Turn, lord.Id, "letter_kingdom_title", null, Player.Name, $"@kingdom_title_{title}");
        ListTitles(Ruled);
    }

    public void kingdomTitleCancel()
    {
        Court.Revoke(Turn, Ruled, GrantedTitle());
        ListTitles(Ruled);
    }

    public void kingdomRewardView() => ListGifts(Viewed);

    /// <summary>A lord gets one gift in a reign.</summary>
    public void kingdomReward()
    {
        var lord = Subject();
        var id = Form.Id("id");
        var gifts = Throne.Reign(Turn, Ruled).Need("gifts");
        var row = Tables["kelda_kingdom_reward"][id] ?? throw Refusal.Impossible();
        if (gifts.ContainsKey($"{lord.Id}"))
            throw new Refusal("msg_kingdom_gifted");
        if (gifts.Count(gift => $"{gift.Value}" == id) >= row.Int("num"))
            throw new Refusal("msg_code_324");
        gifts[$"{lord.Id}"] = id;
        lord.Award("letter_kingdom_gift", row["reward"], Player.Name);
        ListGifts(Ruled);
    }

    public void KingdomMessageView() => TellNotice(Viewed);

    public void kingdomMessage()
    {
        var text = Form.Text("msg").Trim();
        var reign = Throne.Reign(Turn, Ruled);
        if (text.Length is 0 or > LongestNotice || text.Any(static c => char.IsControl(c) && c != '\n'))
            throw Refusal.Impossible();
        var left = NoticesLeft(reign) is > 0 and var some ? some : throw new Refusal("msg_kingdom_tomorrow");
        reign["notice"] = new JsonObject { ["text"] = text, ["left"] = left - 1, ["day"] = Calendar.DayStart(Now) };
        TellNotice(Ruled);
    }

    public void KingdomEnhanceView() => ListBlessings(Viewed);

    public void kingdomEnhance()
    {
        var kingdom = Ruled;
        Court.Bless(Player, Form.Id("id"));
        ListBlessings(kingdom);
    }

    /// <summary>Frees all whom the kingdom's lords hold; once a day.</summary>
    public void kingdomPardon()
    {
        var reign = Throne.Reign(Turn, Ruled);
        reign["pardoned"] = reign.Number("pardoned") < Calendar.DayStart(Now)
            ? Now
            : throw new Refusal("msg_kingdom_tomorrow");
        foreach (var captor in Rows.Column<long>(
            $"""
            SELECT id FROM lords WHERE {Contest.HomeOfLord} = @0 AND id IN (SELECT CAST(data ->> '$.lord.jail.uid' AS INTEGER) FROM players)
            """, Ruled))
            new Prison(Turn.PlayerOf(captor)).ReleaseAll();
    }

    public void switchKingdomAndAncientPos()
    {
        if (AncientRealm.Holds(Player) && Form.Number("kid") == Player.Home.Kingdom)
            AncientRealm.Leave(Player, keepsPlace: true);
        else
            AncientRealm.Enter(Player, Form.Number("kid"));
        (Reply["k"], Reply["x"], Reply["y"]) = (Player.Place.Kingdom, Player.Place.X, Player.Place.Y);
    }

    private int NoticesLeft(JsonObject reign) =>
        reign.Number("notice.day") == Calendar.DayStart(Now) ? reign.Int("notice.left") : NoticesADay;

    private Player Subject() => Turn.PlayerOf(Player.IdOf(Form.Id("uid"))) is var lord && lord.Home.Kingdom == Ruled
        ? lord
        : throw new Refusal("subject_foreign");

    private int GrantedTitle() => Form.Number("id") is var id && id != Throne.KingsTitle
        && Tables["kelda_rule"]["kingdom_titles"]!.AsArray().Any(title => $"{title}" == $"{id}")
            ? id
            : throw Refusal.Impossible();

    private JsonObject Courtier(LordSummary lord)
    {
        var card = lord.Card();
        (card["uid"], card["gSN"]) = (lord.Uidk, Alliance.Find(Turn, lord.Alliance)?.Tag ?? "");
        return card;
    }

    private void ListTitles(int kingdom)
    {
        foreach (var lord in Court.Titled(Turn, kingdom).Where(static lord => lord.Looks.Int("titleId") > 0))
            Reply.Set($"titles.{lord.Looks.Int("titleId")}", Courtier(lord));
        if (Turn.Lords.Find(Throne.KingOf(Turn, kingdom)) is { } king)
            Reply.Set($"titles.{Throne.KingsTitle}", Courtier(king));
    }

    private void ListGifts(int kingdom) => Reply["rewards"] = Throne.Reign(Turn, kingdom)["gifts"].Members()
        .GroupBy(static gift => $"{gift.Value}", gift => Courtier(Turn.Lords.Find(long.Parse(gift.Key))!))
        .Keyed(static receivers => receivers.Key, static receivers => new JsonArray([.. receivers]));

    private void TellNotice(int kingdom)
    {
        var reign = Throne.Reign(Turn, kingdom);
        (Reply["message"], Reply["release_num"]) = (reign.Text("notice.text"), NoticesLeft(reign));
        Reply["next_time"] = Calendar.DayStart(Now) + Calendar.Day;
    }

    private void ListBlessings(int kingdom) => Reply["enhance"] = new JsonArray(
        [.. Court.Blessings(Turn, kingdom)
            .Select(static running => new JsonObject { ["id"] = running.Id, ["endTime"] = running.End })]);
}
