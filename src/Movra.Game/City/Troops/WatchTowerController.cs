namespace Movra.Game;

/// <summary>Watches for attacks on the city.</summary>
public class WatchTowerController : XActorBehaviour
{
    private const int Scout = 1, Attack = 2, Help = 4, Transport = 5, Garrison = 6;

    /// <summary>What the tower knows of a march, or null.</summary>
    public JsonTree? GetArmyInfoLogByMarchId(string marchId) =>
        Object.GetPropController()!.GetSubJsonTreeList("ArmyInfoLog.log").Find(march => march.GetString("marching_id") == marchId);

    /// <summary>Asks who marches towards the player.</summary>
    public void GetArmyInfoLog(UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("AttackAction.getArmyInfoLog", new JsonTree(), (_, _, _, reply) => cb?.Invoke(reply));

    /// <summary>Whether anybody is on the way to the city.</summary>
    /// <param name="isAtk">One of them means harm.</param>
    public bool NeedAlert(out bool isAtk)
    {
        var now = TimeMgr.instance.GetTimeStamp();
        var coming = Object.GetPropController()!.GetSubJsonTreeList("ArmyInfoLog.log")
            .Where(march => march.GetInt("offensive.end_time") > now
                && march.GetInt("type") is Scout or Attack or Help or Transport or Garrison).ToList();
        isAtk = coming.Exists(static march => march.GetInt("type") is Scout or Attack);
        return coming.Count > 0;
    }
}
