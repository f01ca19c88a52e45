namespace Movra.Game;

/// <summary>A visual effect. Its object is pooled by type and used again with other parameters.</summary>
public class FxEffect : XBattleSmartBehaviour
{
    protected JsonTree m_prop = JsonTree.Empty;

    public string uid => m_prop.GetString("uid");

    public string fx_type => m_prop.GetString("type");

    /// <summary>Lists what an effect shows and plays, and those that follow when it hits.</summary>
    public static void GetPreLoadResource(string fxID, Dictionary<string, WaitForLoadLevel.enProloadTypes> preloads)
    {
        var seen = new HashSet<string>();
        while (seen.Add(fxID) && ConfigManager.GetConfig("fx", fxID) is { } row)
        {
            Add("res_path", WaitForLoadLevel.enProloadTypes.Template);
            Add("sound", WaitForLoadLevel.enProloadTypes.AudioClip);
            Add("material", WaitForLoadLevel.enProloadTypes.Material);
            fxID = row.GetString("hit_fx");

            void Add(string column, WaitForLoadLevel.enProloadTypes kind)
            {
                if (row.GetString(column) is { Length: > 0 } path)
                    preloads[path] = kind;
            }
        }
    }

    public virtual void Init(JsonTree ps)
    {
        m_prop = ps;
        TimeInit(true);
    }

    public virtual void Dispose() => m_prop = JsonTree.Empty;

    /// <summary>Whether it ends by itself after a time.</summary>
    public bool IsSelfDestroy() => m_prop.GetFloat("keep_time") > 0;
}
