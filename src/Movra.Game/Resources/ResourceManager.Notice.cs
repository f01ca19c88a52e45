namespace Movra.Game;

// The notice that players read before the login, and whether the servers are open.
public partial class ResourceManager
{
    private const string SectionMark = "---";

    /// <summary>"title" and "content" in the player's language; empty when there is nothing to say.</summary>
    public static JsonTree notice { get; private set; } = new();

    /// <summary>What the servers say about themselves: "status", and the client's newest "version".</summary>
    public static JsonTree statusCfg { get; private set; } = new();

    /// <summary>
    /// Reads a notice file: lines that are JSON objects give the state of a channel, each other part begins with "---"
    /// and its language.
    /// </summary>
    /// <returns>"notice" and "statusCfg".</returns>
    public static JsonTree ParseNotice(List<string> lines)
    {
        var channel = clientConfig.GetString("channel");
        var (message, status) = (new JsonTree(), new JsonTree());
        List<string>? section = null;
        foreach (var line in lines)
        {
            if (line.StartsWith('{'))
            {
                if (JsonTree.Parse(line) is { } own && own.GetString("channel") == channel)
                    status = own;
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
        if (section is [var title, .. var rest])
        {
            message.SetString("title", title);
            if (rest.Count > 0)
                message.SetString("content", string.Concat(rest.Select(static line => line + "\n")));
        }
        return JsonTree.Create("notice", message, "statusCfg", status);
    }

    private static IEnumerator DownloadUpdateNotice()
    {
        if (m_serverNoticeUrl.Length > 0)
        {
            var file = DownloadFile($"{m_serverNoticeUrl}/notice.txt?n={TenMinutes}");
            m_curStartStage = file;
            yield return file;
            if (file.text is null)
            {
                yield return file.error;
                yield break;
            }
            var read = ParseNotice([.. file.text.ReplaceLineEndings("\n").TrimEnd('\n').Split('\n')]);
            notice = read.GetSubJsonTree("notice")!;
            statusCfg = read.GetSubJsonTree("statusCfg")!;
        }
        yield return "ok";
    }
}
