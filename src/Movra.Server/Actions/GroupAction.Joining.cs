using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Finding and founding an alliance, and finding members for it.</summary>
internal sealed partial class GroupAction
{
    private const int PageSize = 30, LastPage = 1000, FirstRecruits = 3, RecruitsByHorn = 5, ByApplication = 2;

    public void groupRanking() => Reply["rank"] = Listing(Player.Home.Kingdom, _ => true);

    public void searchGroup()
    {
        var name = Form.Text("name").Trim();
        var lang = Form.Id("lang");
        Reply["group_arr"] = Listing(0, alliance => (lang == "" || alliance.Language == lang)
            && (alliance.Name.Contains(name, StringComparison.OrdinalIgnoreCase)
            || alliance.Tag.Contains(name, StringComparison.OrdinalIgnoreCase)));
    }

    public void create()
    {
        if (Player.HasAlliance)
            throw new RefusalException(NotAllowed);
        Player.Change("D", -Tables["union"].Long("diamond"));
        var alliance = Alliance.Create(
            Tx, Player.Home.Kingdom, FreeName("name", isTag: false), FreeName("shortName", isTag: true), Player.Id);
        (alliance.Settings["g_img"], alliance.Settings["lang"]) = (Crest("img"), Language());
        alliance.Settings["wait"] = Form.Int("type") == ByApplication ? 1 : 0;
        alliance.Admit(Player, Rank.Leader);
        AllianceLife.Recruit(alliance, FirstRecruits);
        AnswerOwn(alliance);
    }

    public void findGroupPOS()
    {
        var camp = Tx.Lords.Find(Own(Rank.R1).Leader)!.Place;
        Reply["pos"] = new JsonObject { ["k"] = camp.Kingdom, ["x"] = camp.X, ["y"] = camp.Y };
    }

    public void viewJoinList()
    {
        var alliance = Own(Rank.R4);
        Reply["group_user"] = new JsonArray(
            [.. alliance.Applications.Select(lord => alliance.Entry(Tx.Lords.Find(long.Parse(lord.Key))!))]);
    }

    public void getWait() => Reply["wait"] = Own(Rank.R1).Settings.Int("wait");

    public void powerLimitSetting()
    {
        var limit = Form.Int("num", 0, int.MaxValue);
        (Edited(Rank.R4).Settings["power_limit"], Reply["power_limit"]) = (limit, limit);
    }

    /// <summary>A player gets a letter; a seeded lord applies.</summary>
    public void inviteUid()
    {
        var alliance = Own(Rank.R3);
        var guest = Lord(Form.Id("fidk"));
        if (guest.HasAlliance || guest.Home.Kingdom != alliance.Kingdom)
            throw new RefusalException(NotAllowed);
        if (guest.IsNpc)
            alliance.Apply(guest);
        else
            alliance.Invitations[$"{guest.Id}"] = Now;
        Mailbox.Notify(Tx, guest.Id, "union_invited", null, Player.Name, alliance.Name, alliance.Id);
    }

    public void sendRecruitTip()
    {
        var alliance = Own(Rank.R4);
        Player.UseOrBuy("UN_HORN", 1);
        AllianceLife.Recruit(alliance, RecruitsByHorn);
        Chat.Post(Player, Chat.World,
            $"{alliance.Name}: {alliance.Settings.Text("outer_message").ReplaceLineEndings(" ")}".TrimEnd(
                ':', ' '), "");
    }

    /// <summary>
    /// An alliance's record, with what it asks of the player if he joins: nothing when he is invited.
    /// </summary>
    private JsonObject TermsOf(Alliance alliance)
    {
        var record = alliance.Record(Player);
        if (alliance.Invitations.ContainsKey($"{Player.Id}"))
            (record["wait"], record["power_limit"]) = (0, 0);
        return record;
    }

    /// <summary>A page of alliances: those with room first, the strongest before the others.</summary>
    private JsonArray Listing(int kingdom, Func<Alliance, bool> matches) =>
    [
        .. Rankings.Page(Tx, RankingQuery.OfAlliances("power", kingdom), 0, int.MaxValue)
            .Select(standing => Alliance.Find(Tx, standing.ParticipantId)!).Where(matches)
            .OrderBy(static alliance => alliance.IsFull)
            .Skip((Form.Int("page", 1, LastPage) - 1) * PageSize).Take(PageSize)
            .Select(alliance =>
            {
                var record = TermsOf(alliance);
                record["join"] = alliance.Applications.ContainsKey($"{Player.Id}") ? 1 : 0;
                return record;
            }),
    ];
}
