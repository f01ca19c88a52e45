namespace Movra.Game;

/// <summary>Starts the fights of the arena.</summary>
public class ArenaBattleMgr : BattleStarter
{
    public const string Scene = "jingjichang";

    public static ArenaBattleMgr instance { get; private set; } = null!;

    /// <param name="data">The server's data about both sides. To repeat an earlier fight, also contains its
    /// "replay".</param>
    public void StartArenaBattle(JsonTree data, CsCallbackFunc onOver)
    {
        var (player, opponent) = (BattleHelper.GetPlayerData(1, data), BattleHelper.GetPlayerData(2, data));
        var (a, b) = CreateSides(
            data.GetInt("atk_biying") == 1 ? BattleHelper.InitAiyingPKData(player, opponent) : player, opponent);
        GlobalManager.instance.StartBattle("arena", JsonTree.Create("battle_context", BattleContext.CreateBattleContext(
            a, b, BattleContext.ArenaPk, Scene, ConfigManager.misc.GetInt("arena_max_battle_time"),
            new XEventHandler(onOver), randomSeed: data.GetUint("replay.seed", 0), bgmName: null,
            userInput: data.GetSubJsonTree("replay.user_input"))));
    }

    protected override void OnCreated() => instance = this;
}
