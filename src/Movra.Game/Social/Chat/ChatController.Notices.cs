using System.Text.RegularExpressions;

namespace Movra.Game;

// Notices from the server, for example that a lord has left the alliance. Each is a text from the table
// "kelda_system_notice" with its arguments.
public partial class ChatController
{
    private static readonly string[] s_nameColumns = ["name", "name_key", "id_key", "1.key"];

    private const int InChat = 1, OnMarquee = 2, MemberHasLeft = 6;

    /// <summary>
    /// Shows a notice in the chat, on the main screen's marquee or both, as its table row says. A notice without a row
    /// consists of a single text key; its text is added to the world channel.
    /// </summary>
    public void UpdateSystem(XEvent e)
    {
        var tpId = e.ps.GetInt("tpId");
        var data = JsonTree.ParseReceived($"{{\"list\":{e.ps.GetString("data")}}}") ?? JsonTree.Empty;
        if (ConfigManager.GetConfig("kelda_system_notice", tpId) is not { } row)
        {
            Log.Info($"{tpId} not found kelda_system_notice");
            if (data.GetStringList("list") is [{ Length: > 0 } key])
                AddSystemMessage(WorldChannel, tpId, Localization.Get(key));
            return;
        }
        var arguments = data.GetSubJsonTreeList("list");
        var texts = arguments
            .SelectMany(static argument =>
                argument.GetKeys().Select(kind => FormatArgument(kind, argument.GetString(kind))))
            .OfType<string>()
            .ToList();
        // Skips the notice that a member has left the alliance if that member is the player himself.
        if (tpId == MemberHasLeft
            && string.Concat(texts) == Engine.Widgets.Markup.Escape(Object.GetMainActorController().lordName))
            return;
        var content = Placeholder.Replace(
            Localization.Get(row.GetString("key")), placeholder =>
                texts.ElementAtOrDefault(placeholder.Value[1] - '0') ?? "");
        if (ValuesOf("type").Contains(OnMarquee))
            UIMgr.instance.ShowHorseRaceLamp(
                JsonTree.Create("tpId", tpId, "content", content, "sort", row.GetInt("sort")));
        var isAncient = row.ContainsKey("channel_ancient")
            && arguments.Exists(static argument => argument.GetString("wonder_id") is { Length: > 0 } wonder
            && Wonders.IsAncient(wonder));
        if (ValuesOf("type").Contains(InChat))
            foreach (var channel in ValuesOf(isAncient ? "channel_ancient" : "channel"))
                if (channel <= HighestChannel && (channel != UnionChannel || Object.GetUnionController().isJoinUnion))
                    AddSystemMessage(channel, tpId, content);

        IEnumerable<int> ValuesOf(string column) =>
            row.GetSubJsonTree(column) is { } map ? map.GetKeys().Select(key => map.GetInt(key)) : [];
    }

    private void AddSystemMessage(int channel, int tpId, string content)
    {
        if (RallyCall.IsMatch(content))
            RemoveOldRallyCalls(channel);
        Add(JsonTree.Create("channel", channel, "tpId", tpId, "isSystem", true, "content", content));
        Object.FireEvent("new_chat", JsonTree.Empty);
    }

    /// <summary>
    /// Removes invitations to rallies that are over. Otherwise they would push the players' messages out of the
    /// channel.
    /// </summary>
    private void RemoveOldRallyCalls(int channel)
    {
        var rallies = Object.GetWorldController().rallyList;
        m_messages.GetValueOrDefault(channel)?.RemoveAll(message => message.GetBool("isSystem")
            && RallyCall.Match(message.GetString("content")) is { Success: true } call
            && !rallies.Contains(call.Groups[1].Value));
    }

    /// <summary>Returns an argument of a notice in the player's language; null if its kind is unknown.</summary>
    private static string? FormatArgument(string kind, string value) => kind switch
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
            $"{XColorTable.ItemQualityToBBCode(ConfigManager.GetConfig("item", value)?.GetInt("quality") ?? 0)}{FindName(value, "item")}[-]",
        "hero_id" => FindName(value, "hero"),
        "buildId" => FindName(value, "union_build"),
        "wonder_id" => FindName(value, "kelda_wonder_coordinate", "ancient_wonder_coordinate"),
        "npc_id" => FindName(value, "ancient_monster"),
        "group_title_id" => FindName(value, "union_title"),
        "kingdom_buff" => FindName(value, "kelda_kingdom_buff"),
        _ => null,
    };

    /// <summary>
    /// Returns the translated name of a row from the first table that has it. The column with the name differs between
    /// tables.
    /// </summary>
    private static string FindName(string id, params string[] tables)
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
