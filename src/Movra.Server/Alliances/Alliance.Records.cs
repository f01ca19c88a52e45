using System.Text.Json.Nodes;

namespace Movra.Server;

// Records: the alliance and its members in the forms that clients read.
internal sealed partial class Alliance
{
    /// <summary>
    /// The settings that the leader and the officers can change, such as the crest ("g_img"), the language ("lang") and
    /// whether joining requires approval ("wait"). The keys are the same as in <see cref="GetRecord"/>.
    /// </summary>
    public JsonObject Settings => Data.GetOrAdd("settings");

    public string Language => Settings.Text("lang") is { Length: > 0 } code ? code : "en";

    /// <summary>
    /// Returns the alliance's public record or, for a member, the full record that clients keep as "group".
    /// </summary>
    public JsonObject GetRecord(Player? viewer = null)
    {
        var members = Members;
        var member = viewer?.AllianceId == Id ? viewer : null;
        var record = new JsonObject
        {
            ["gid"] = $"{Id}", ["g_name"] = Name, ["g_s_name"] = Tag, ["s_id"] = Kingdom,
            ["cuid"] = Player.UidkOf(LeaderId), ["cu_name"] = members.Find(lord => lord.Id == LeaderId)?.Name,
            ["g_sword"] = members.Sum(lord => lord.Power), ["member"] = members.Count, ["maxmember"] = Capacity,
            ["g_img"] = "BAN1", ["wait"] = 0, ["power_limit"] = 0, ["merge_open"] = 0, ["lang"] = Language,
            ["country_code"] = "", ["inner_message"] = "", ["outer_message"] = "",
        };
        record.Merge(Settings);
        if (member == null)
            record.Remove("inner_message");
        else
        {
            record.Merge(member.Data.Tree("group") ?? []);
            (record["status"], record["group_title_id"]) = ((int)RankOf(member.Id), TitleOf(member.Id));
        }
        foreach (var feature in Feature.All)
            feature.Describe(this, member, record);
        return record;
    }

    /// <summary>Returns a lord's row in the lists of members and applicants.</summary>
    public JsonObject MemberRow(LordSummary lord)
    {
        var entry = new JsonObject
        {
            ["uid"] = lord.Uidk, ["name"] = lord.Name, ["nickname"] = lord.Nick, ["lv"] = lord.Level,
            ["status"] = (int)RankOf(lord.Id),
            ["online"] = Tx.Lords.IsOnline(lord) ? 1 : 0, ["last_login_time"] = Tx.Lords.LastSeen(lord),
            ["sword"] = lord.Power, ["kill_num"] = lord.Kills, ["group_title_id"] = TitleOf(lord.Id),
            ["remain_position"] = 0, ["remain_time"] = 0, ["b1_lv"] = lord.Castle,
            ["k"] = lord.Place.Kingdom, ["x"] = lord.Place.X, ["y"] = lord.Place.Y,
        };
        foreach (var key in (string[])["head", "p_head", "titleId"])
            entry[key] = lord.Looks[key]?.DeepClone() ?? 0;
        if (ReservedSeats.Long($"{lord.Id}") is > 0 and var end)
            (entry["status"], entry["remain_position"], entry["remain_time"]) = ((int)AllianceRank.R4, 1, end - Tx.Now);
        return entry;
    }

    private JsonObject MemberEventRecord(MemberEvent change, long member)
    {
        var lord = Tx.Lords.Find(member)!;
        return new JsonObject
        {
            ["type"] = $"{(int)change}",
            ["memberData"] = new JsonObject
            {
                ["uid"] = lord.Uidk, ["name"] = lord.Name, ["nickName"] = lord.Nick, ["head"] = lord.Looks.Text("head"),
                ["lv"] = lord.Level, ["status"] = (int)RankOf(member), ["gid"] = $"{Id}", ["sword"] = lord.Power,
                ["killNum"] = $"{lord.Kills}", ["online"] = Tx.Lords.IsOnline(lord) ? 1 : 0,
                ["lastLoginTime"] = $"{Tx.Lords.LastSeen(lord)}",
                ["remainPosition"] = ReservedSeats.ContainsKey($"{member}") ? 1 : 0, ["group_title_id"] =
                TitleOf(member),
                ["k"] = $"{lord.Place.Kingdom}", ["x"] = lord.Place.X, ["y"] = lord.Place.Y,
            },
        };
    }
}
