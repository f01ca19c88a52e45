using System.Text.RegularExpressions;

namespace Movra.Game;

// What the server tells everybody: a text of the table "kelda_system_notice" with its arguments.
public partial class ChatController
{
    private static readonly string[] s_nameColumns = ["name", "name_key", "id_key", "1.key"];

    private const int InChat = 1, OnMarquee = 2, MemberHasLeft = 6;

    /// <summary>
    /// Puts a notice where its row says. Without a row it is one text, named by its key, for the world's channel.
    /// </summary>
    public void UpdateSystem(XEvent e)
    {
        var tpId = e.ps.GetInt("tpId");
        var data = JsonTree.ParseReceived($"{{\"list\":{e.ps.GetString("data")}}}") ?? JsonTree.Empty;
        if (ConfigManager.GetConfig("kelda_system_notice", tpId) is not { } row)
        {
            Log.Info($"{tpId} not found kelda_system_notice");
            if (data.GetStringList("list") is [{ Length: > 0 } key])
                AddSystemLine(WorldChannel, tpId, Localization.Get(key));
            return;
        }
        var arguments = data.GetSubJsonTreeList("list");
        var words = arguments
            .SelectMany(static argument => argument.GetKeys().Select(kind => Word(kind, argument.GetString(kind))))
            .OfType<string>()
            .ToList();
        // Who has left knows it himself.
        if (tpId == MemberHasLeft
            && string.Concat(words) == Engine.Widgets.Markup.Escape(Object.GetMainActorController().lordName))
            return;
        var content = Placeholder.Replace(
            Localization.Get(row.GetString("key")), place => words.ElementAtOrDefault(place.Value[1] - '0') ?? "");
        if (Numbers("type").Contains(OnMarquee))
            UIMgr.instance.ShowHorseRaceLamp(
                JsonTree.Create("tpId", tpId, "content", content, "sort", row.GetInt("sort")));
        var isOfRealm = row.ContainsKey("channel_ancient")
            && arguments.Exists(static argument => argument.GetString("wonder_id") is { Length: > 0 } wonder
            && Wonders.IsAncient(wonder));
        if (Numbers("type").Contains(InChat))
            foreach (var channel in Numbers(isOfRealm ? "channel_ancient" : "channel"))
                if (channel <= LastChannel && (channel != UnionChannel || Object.GetUnionController().isJoinUnion))
                    AddSystemLine(channel, tpId, content);

        IEnumerable<int> Numbers(string column) =>
            row.GetSubJsonTree(column) is { } map ? map.GetKeys().Select(key => map.GetInt(key)) : [];
    }

    private void AddSystemLine(int channel, int tpId, string content)
    {
        if (RallyCall.IsMatch(content))
            ForgetOldCalls(channel);
        Add(JsonTree.Create("channel", channel, "tpId", tpId, "isSystem", true, "content", content));
        Object.FireEvent("new_chat", JsonTree.Empty);
    }

    /// <summary>Calls to rallies that are over would soon leave no room for what was said.</summary>
    private void ForgetOldCalls(int channel)
    {
        var rallies = Object.GetWorldController().rallyList;
        m_messages.GetValueOrDefault(channel)?.RemoveAll(line => line.GetBool("isSystem")
            && RallyCall.Match(line.GetString("content")) is { Success: true } call
            && !rallies.Contains(call.Groups[1].Value));
    }

    /// <summary>An argument of a notice in the player's language; null for a kind that says nothing.</summary>
    private static string? Word(string kind, string value) => kind switch
    {
        "k" or "x" or "y" => value,
        "str" => Engine.Widgets.Markup.Escape(value),
        "lang_key" => Localization.Get(value),
        "boss_id" => Localization.Get(value) + Localization.Get("Lv_tips"),
        "res_id" => Localization.Get("item_name_" + value),
        "grade_lv" => Localization.Get("clan_rank" + value),
        "gSName" => Engine.Widgets.Markup.Escape($"[{value}]"),
        "hero_q" => HeroController.QualityToName(
            int.TryParse(value, CultureInfo.InvariantCulture, out var quality) ? quality : 0, true),
        "item_id" =>
            $"{XColorTable.ItemQualityToBBCode(ConfigManager.GetConfig("item", value)?.GetInt("quality") ?? 0)}{NameIn(value, "item")}[-]",
        "hero_id" => NameIn(value, "hero"),
        "buildId" => NameIn(value, "union_build"),
        "wonder_id" => NameIn(value, "kelda_wonder_coordinate", "ancient_wonder_coordinate"),
        "npc_id" => NameIn(value, "ancient_monster"),
        "group_title_id" => NameIn(value, "union_title"),
        "kingdom_buff" => NameIn(value, "kelda_kingdom_buff"),
        _ => null,
    };

    /// <summary>Tables name their rows in different columns.</summary>
    private static string NameIn(string id, params string[] tables)
    {
        var row = tables.Select(table => ConfigManager.GetConfig(table, id))
            .FirstOrDefault(static row => row is not null);
        return Localization.Get(
            s_nameColumns.Select(column => row?.GetString(column) ?? "").FirstOrDefault(static key => key != "", id));
    }

    [GeneratedRegex(@"\{[0-9]\}")]
    private static partial Regex Placeholder { get; }

    [GeneratedRegex(@"\[url='event:SHOW_RALLY,([^']*)'")]
    private static partial Regex RallyCall { get; }
}
