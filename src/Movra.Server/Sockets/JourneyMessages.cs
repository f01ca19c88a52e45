namespace Movra.Server;

/// <summary>Requests to move the player's city into the ancient realm or an enemy's kingdom, and back.</summary>
internal sealed class JourneyMessages : SocketAction
{
    public void REQ_MOVE_IN_ANCIENT() => AncientRealm.Enter(Player, Body.Int("k"));

    public void REQ_MOVE_OUT_ANCIENT() => AncientRealm.Leave(Player, keepsPlace: false);

    public void REQ_MOVE_RAND_IN_BATTLE_K() => CrossWar.Invade(Player, Body.Int("k"));

    public void REQ_MOVE_OUT_BATTLE_K() => CrossWar.Withdraw(Player);
}
