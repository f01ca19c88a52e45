using System.Text.Json.Nodes;

namespace Movra.Server;

// The king's titles, gifts, notices, buffs and pardons, and travel between the kingdom and the ancient realm.
internal sealed partial class WorldwarAction
{
    private const int MaxNoticesPerDay = 3, MaxNoticeLength = 300;

    private int RequestedKingdom =>
        Tables["kingdoms"].ContainsKey($"{Form.Int("k")}") ? Form.Int("k") : throw RefusalException.Impossible();

    /// <summary>The player's kingdom. Refuses if he isn't its king.</summary>
    private int RuledKingdom =>
        Throne.KingOf(Tx, Player.Home.Kingdom) == Player.Id
            ? Player.Home.Kingdom
            : throw new RefusalException("msg_king_only");

    public void kingdomTitleView() => ListTitles(RequestedKingdom);

    /// <summary>
    /// Gives a lord a title. The title's former holder loses it, and the lord loses his own former title.
    /// </summary>
    public void kingdomTitle()
    {
        var lord = RequestedSubject();
        var title = RequestedTitle();
        if (lord == Player)
            throw new RefusalException("msg_king_himself");
        Court.RevokeTitles(Tx, RuledKingdom, title);
        Throne.SetTitle(lord, title);
        lord.ServerData[Court.TitleGrant] = new JsonObject
        {
            ["titleGrantTime"] = $"{Now}", ["titleGrantName"] = Player.Name,
            ["titleGrantGroup"] = Player.Alliance?.Tag ?? "",
        };
        Tx.Lords.Write(LordSummary.Of(lord));
        Mailbox.Notify(Tx, lord.Id, "letter_kingdom_title", null, Player.Name, $"@kingdom_title_{title}");
        ListTitles(RuledKingdom);
    }

    public void kingdomTitleCancel()
    {
        Court.RevokeTitles(Tx, RuledKingdom, RequestedTitle());
        ListTitles(RuledKingdom);
    }

    public void kingdomRewardView() => ListGifts(RequestedKingdom);

    /// <summary>Gives a lord a gift. Each lord gets only one during a reign.</summary>
    public void kingdomReward()
    {
        var lord = RequestedSubject();
        var id = Form.Id("id");
        var gifts = Throne.GetReign(Tx, RuledKingdom).GetOrAdd("gifts");
        var row = Tables["kelda_kingdom_reward"][id] ?? throw RefusalException.Impossible();
        if (gifts.ContainsKey($"{lord.Id}"))
            throw new RefusalException("msg_kingdom_gifted");
        if (gifts.Count(gift => $"{gift.Value}" == id) >= row.Int("num"))
            throw new RefusalException("msg_code_324");
        gifts[$"{lord.Id}"] = id;
        lord.Award("letter_kingdom_gift", row["reward"], Player.Name);
        ListGifts(RuledKingdom);
    }

    public void KingdomMessageView() => ReportNotice(RequestedKingdom);

    public void kingdomMessage()
    {
        var text = Form.Text("msg").Trim();
        var reign = Throne.GetReign(Tx, RuledKingdom);
        if (text.Length is 0 or > MaxNoticeLength || text.Any(static c => char.IsControl(c) && c != '\n'))
            throw RefusalException.Impossible();
        var noticesLeft = NoticesLeft(reign) is > 0 and var remaining
            ? remaining : throw new RefusalException("msg_kingdom_tomorrow");
        reign["notice"] =
            new JsonObject { ["text"] = text, ["left"] = noticesLeft - 1, ["day"] = Calendar.DayStart(Now) };
        ReportNotice(RuledKingdom);
    }

    public void KingdomEnhanceView() => ListKingdomBuffs(RequestedKingdom);

    /// <summary>Buys a buff for the whole kingdom.</summary>
    public void kingdomEnhance()
    {
        var kingdom = RuledKingdom;
        Court.BuyKingdomBuff(Player, Form.Id("id"));
        ListKingdomBuffs(kingdom);
    }

    /// <summary>Frees all prisoners whom the kingdom's lords hold. Possible once a day.</summary>
    public void kingdomPardon()
    {
        var reign = Throne.GetReign(Tx, RuledKingdom);
        reign["pardoned"] = reign.Long("pardoned") < Calendar.DayStart(Now)
            ? Now
            : throw new RefusalException("msg_kingdom_tomorrow");
        foreach (var captor in Sql.Column<long>(
            $"""
            SELECT id FROM lords WHERE {Leaderboard.HomeKingdomSql} = @0 AND id IN (SELECT CAST(data ->> '$.lord.jail.uid' AS INTEGER) FROM players)
            """, RuledKingdom))
            new Prison(Tx.GetPlayer(captor)).ReleaseAll();
    }

    /// <summary>Moves the player's castle into the ancient realm, or back to his home kingdom.</summary>
    public void switchKingdomAndAncientPos()
    {
        if (AncientRealm.Contains(Player) && Form.Int("kid") == Player.Home.Kingdom)
            AncientRealm.Leave(Player, keepsPlace: true);
        else
            AncientRealm.Enter(Player, Form.Int("kid"));
        (Reply["k"], Reply["x"], Reply["y"]) = (Player.Place.Kingdom, Player.Place.X, Player.Place.Y);
    }

    private int NoticesLeft(JsonObject reign) =>
        reign.Long("notice.day") == Calendar.DayStart(Now) ? reign.Int("notice.left") : MaxNoticesPerDay;

    private Player RequestedSubject() =>
        Tx.GetPlayer(Player.IdOf(Form.Id("uid"))) is var lord && lord.Home.Kingdom == RuledKingdom
        ? lord
        : throw new RefusalException("subject_foreign");

    private int RequestedTitle() => Form.Int("id") is var id && id != Throne.KingsTitle
        && Tables["kelda_rule"]["kingdom_titles"]!.AsArray().Any(title => $"{title}" == $"{id}")
            ? id
            : throw RefusalException.Impossible();

    private JsonObject LordCard(LordSummary lord)
    {
        var card = lord.Card();
        (card["uid"], card["gSN"]) = (lord.Uidk, Alliance.Find(Tx, lord.AllianceId)?.Tag ?? "");
        return card;
    }

    private void ListTitles(int kingdom)
    {
        foreach (var lord in Court.GetTitledLords(Tx, kingdom).Where(static lord => lord.Looks.Int("titleId") > 0))
            Reply.Set($"titles.{lord.Looks.Int("titleId")}", LordCard(lord));
        if (Tx.Lords.Find(Throne.KingOf(Tx, kingdom)) is { } king)
            Reply.Set($"titles.{Throne.KingsTitle}", LordCard(king));
    }

    private void ListGifts(int kingdom) => Reply["rewards"] = Throne.GetReign(Tx, kingdom)["gifts"].Members()
        .GroupBy(static gift => $"{gift.Value}", gift => LordCard(Tx.Lords.Find(long.Parse(gift.Key))!))
        .ToJsonObject(static receivers => receivers.Key, static receivers => new JsonArray([.. receivers]));

    private void ReportNotice(int kingdom)
    {
        var reign = Throne.GetReign(Tx, kingdom);
        (Reply["message"], Reply["release_num"]) = (reign.Text("notice.text"), NoticesLeft(reign));
        Reply["next_time"] = Calendar.DayStart(Now) + Calendar.SecondsPerDay;
    }

    private void ListKingdomBuffs(int kingdom) => Reply["enhance"] = new JsonArray(
        [.. Court.KingdomBuffs(Tx, kingdom)
            .Select(static running => new JsonObject { ["id"] = running.Id, ["endTime"] = running.End })]);
}
