namespace Movra.Game;

/// <summary>The mails of the server.</summary>
public class ZubEmailController : XActorBehaviour
{
    private static readonly Dictionary<string, int> s_unionTips = new() { ["help"] = 6, ["gift"] = 7, ["join"] = 8, ["message"] = 9 };

    // Unread mails by kind.
    private readonly Dictionary<int, int> m_tipNum = [];

    /// <summary>What the mail entrance counts: all but the alliance's own.</summary>
    public int mailRedNum => m_tipNum.Sum(static kind => IsOfUnion(kind.Key) ? 0 : kind.Value);

    public int unionMailRedNum => m_tipNum.Sum(static kind => IsOfUnion(kind.Key) ? kind.Value : 0);

    public int GetMailRedNumByType(int type) => m_tipNum.GetValueOrDefault(type);

    /// <summary>Takes over what waits for the player in his alliance.</summary>
    public void SetTipNumDic(JsonTree tipNum)
    {
        foreach (var (name, kind) in s_unionTips)
            m_tipNum[kind] = tipNum.GetInt(name);
        Object.FireEvent("update_union_mail_num", JsonTree.Empty);
    }

    private static bool IsOfUnion(int type) => s_unionTips.ContainsValue(type);
}
