namespace Movra.Game;

// What chats and the boards of alliances share: emoticons and reports.
public partial class ChatController
{
    public const int Emoticons = 60;

    private const string EmoticonUses = "bq_save_string";

    public static void CountBiaoQing(string id)
    {
        var uses = JsonTree.Parse(PlayerPrefsManager.GetString(EmoticonUses, "{}")) ?? [];
        uses.AddInt(id, 1);
        PlayerPrefsManager.SetString(EmoticonUses, uses.ToString());
    }

    /// <summary>The ids of the emoticons that the player has used most.</summary>
    public List<string> GetBiaoQingUseList(int count)
    {
        var uses = JsonTree.Parse(PlayerPrefsManager.GetString(EmoticonUses, "{}")) ?? [];
        return [.. Enumerable.Range(1, Emoticons).Select(static id => $"{id}").OrderByDescending(id => uses.GetInt(id))
            .Take(count)];
    }

    /// <param name="type">The reasons, between commas.</param>
    /// <param name="cate">Where the message stood.</param>
    public void Report(string type, int cate, string content, UIEventCallback? cb) => GlobalManager.requestMgr.Request(
        "ChatAction.tipoff", JsonTree.Create("type", type, "cate", cate, "content", content),
        (_, _, _, reply) => cb?.Invoke(reply));
}
