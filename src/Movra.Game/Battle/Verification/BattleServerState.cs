namespace Movra.Game;

/// <summary>
/// The idle state of a program that verifies battles for a server. Loads the game's data when the state is first
/// entered.
/// </summary>
public class BattleServerState(string name, XSmartBehaviour owner) : GameState(name, owner)
{
    public const string Name = "battle_server";

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        if (GlobalManager.root.GetComponent<BattleServerMgr>() == null)
            m_owner.StartRoutine(Boot());
    }

    private IEnumerator Boot()
    {
        var startup = m_owner.StartStepRoutine<string>(ResourceManager.Startup(false));
        yield return startup.routineHandle;
        if (startup.Value == "ok" && ResourceManager.battleServerConfig is { } settings)
        {
            GlobalManager.root.AddComponent<BattleServerMgr>().OnInit(settings);
            yield break;
        }
        Log.Error("battles can't be checked without the rules and readable settings");
        GlobalManager.instance.Quit();
    }
}
