namespace Movra.Game;

// The notice that players see before the login, and the status of the servers.
public partial class ResourceManager
{
    private const string SectionMark = "---";

    /// <summary>"title" and "content" in the player's language; empty if there is no notice.</summary>
    public static JsonTree notice { get; private set; } = new();

    /// <summary>The "status" of the servers, and the client's newest "version".</summary>
    public static JsonTree statusCfg { get; private set; } = new();

    /// <summary>
    /// Reads a notice file. Lines that are JSON objects contain the status of one channel each. The notice follows in
    /// sections, which begin with "---" and the language.
    /// </summary>
    /// <returns>The notice as "notice", and the channel's status as "statusCfg".</returns>
    public static JsonTree ParseNotice(List<string> lines)
    {
        var channel = clientConfig.GetString("channel");
        var (message, status) = (new JsonTree(), new JsonTree());
        List<string>? section = null;
        foreach (var line in lines)
        {
            if (line.StartsWith('{'))
            {
                if (JsonTree.Parse(line) is { } channelStatus && channelStatus.GetString("channel") == channel)
                    status = channelStatus;
            }
            else if (section == null)
            {
                if (line == SectionMark + LocalizationMgr.language)
                    section = [];
            }
            else if (line.StartsWith(SectionMark, StringComparison.Ordinal))
                break;
            else
                section.Add(line);
        }
        if (section is [var title, .. var contentLines])
        {
            message.SetString("title", title);
            if (contentLines.Count > 0)
                message.SetString("content", string.Concat(contentLines.Select(static line => line + "\n")));
        }
        return JsonTree.Create("notice", message, "statusCfg", status);
    }

    private static IEnumerator DownloadUpdateNotice()
    {
        if (m_serverNoticeUrl.Length > 0)
        {
            var file = DownloadFile($"{m_serverNoticeUrl}/notice.txt?n={CacheVersion}");
            m_curStartStage = file;
            yield return file;
            if (file.text is null)
            {
                yield return file.error;
                yield break;
            }
            var parsed = ParseNotice([.. file.text.ReplaceLineEndings("\n").TrimEnd('\n').Split('\n')]);
            notice = parsed.GetSubJsonTree("notice")!;
            statusCfg = parsed.GetSubJsonTree("statusCfg")!;
        }
        yield return "ok";
    }
}
