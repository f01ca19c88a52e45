namespace Movra.Server;

internal sealed class AccountsFeature : Feature
{
    /// <summary>A database from before the world holds its identities in the clear.</summary>
    public override void InitializeWorld(Transaction tx)
    {
        tx.Sql.Run("PRAGMA secure_delete = ON");
        foreach (var row in tx.Sql.All("SELECT uid, kind, player FROM identities"))
        {
            var (uid, kind) = ((string)row[0]!, (string)row[1]!);
            tx.Sql.Run("UPDATE identities SET uid = @1 WHERE uid = @0", uid, Accounts.HashIdentity(uid));
            if (UserAction.CanBeBound(kind))
                tx.FindPlayer((long)row[2]!)?.ServerData.Set("bound." + kind, uid);
        }
    }
}
