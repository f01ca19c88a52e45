namespace Movra.Game;

// Emoticons and complaints about messages, which the chat and the message boards of alliances share.
public partial class ChatController
{
    public const int EmoticonCount = 60;

    private const string EmoticonUsesKey = "bq_save_string";

    /// <summary>Counts how often the player has used an emoticon.</summary>
    public static void CountEmoticonUse(string id)
    {
        var uses = JsonTree.Parse(PlayerPrefsManager.GetString(EmoticonUsesKey, "{}")) ?? [];
        uses.AddInt(id, 1);
        PlayerPrefsManager.SetString(EmoticonUsesKey, uses.ToString());
    }

    /// <summary>Returns the ids of the emoticons that the player has used most.</summary>
    public List<string> GetBiaoQingUseList(int count)
    {
        var uses = JsonTree.Parse(PlayerPrefsManager.GetString(EmoticonUsesKey, "{}")) ?? [];
        return [.. Enumerable.Range(1, EmoticonCount).Select(static id => $"{id}")
            .OrderByDescending(id => uses.GetInt(id))
            .Take(count)];
    }

    /// <summary>Reports an offensive message to the server.</summary>
    /// <param name="type">The numbers of the reasons for the complaint, separated by commas.</param>
    /// <param name="cate">Where the message was posted; 1 is the chat.</param>
    public void Report(string type, int cate, string content, UIEventCallback? cb) => GlobalManager.requestMgr.Request(
        "ChatAction.tipoff", JsonTree.Create("type", type, "cate", cate, "content", content),
        (_, _, _, reply) => cb?.Invoke(reply));
}
