namespace Movra.Server;

internal sealed class AccountsFeature : Feature
{
    /// <summary>A database from before the world holds its identities in the clear.</summary>
    public override void Found(Turn turn)
    {
        turn.Rows.Run("PRAGMA secure_delete = ON");
        foreach (var row in turn.Rows.All("SELECT uid, kind, player FROM identities"))
        {
            var (uid, kind) = ((string)row[0]!, (string)row[1]!);
            turn.Rows.Run("UPDATE identities SET uid = @1 WHERE uid = @0", uid, Accounts.KeyOf(uid));
            if (UserAction.CanBeBound(kind))
                turn.FindPlayer((long)row[2]!)?.Own.Set("bound." + kind, uid);
        }
    }
}
