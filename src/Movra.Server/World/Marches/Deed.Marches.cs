namespace Movra.Server;

internal static partial class Deed
{
    /// <summary>Battles won and lost against other lords.</summary>
    public const string AttackWon = "attack_won", DefenceWon = "defence_won", WarWon = "war_win", WarLost = "war_loss";
}
