using System.Security.Cryptography;
using System.Text;

namespace Movra.Server;

/// <summary>Who a player is: identities with their passwords, and the tokens of signed-in clients.</summary>
internal sealed class Accounts(TimeProvider clock)
{
    public const int MaxIdentityLength = 256;

    private const int Iterations = 100_000;

    /// <summary>
    /// The kinds of outside accounts. Their numbers are public, and only their services know whose they are.
    /// </summary>
    private static readonly string[] s_outside = ["GP", "FB", "GC", "AS", "HW"];

    private static readonly TimeSpan s_session = TimeSpan.FromDays(7);

    /// <summary>A text that can't be guessed.</summary>
    public static string NewSecret() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(24));

    /// <summary>
    /// How an identity is stored. That of a guest is all that he signs in with, so the database holds only its hash.
    /// </summary>
    public static string HashIdentity(string identity) => Hash(identity);

    /// <summary>Whether nothing but a public number would prove that an identity is the player's.</summary>
    public static bool IsUnproven(object? kind, object? password) => password is null && s_outside.Contains(kind);

    public static string HashPassword(string password)
    {
        var salt = RandomNumberGenerator.GetBytes(16);
        return $"{Convert.ToHexStringLower(salt)}:{Convert.ToHexStringLower(Derive(password, salt))}";
    }

    public static bool VerifyPassword(string password, string stored)
    {
        var parts = stored.Split(':');
        return CryptographicOperations.FixedTimeEquals(
            Derive(password, Convert.FromHexString(parts[0])), Convert.FromHexString(parts[1]));
    }

    /// <summary>
    /// Signs the player in on one client: a token for its requests and a ticket for its socket. Earlier ones end.
    /// </summary>
    public (string Token, string Ticket) StartSession(SqlSession sql, long player)
    {
        var session = (Token: NewSecret(), Ticket: NewSecret());
        sql.Run(
            "INSERT INTO displaced_sessions SELECT token, expires FROM sessions WHERE player = @0 AND expires >= @1",
            player, Now);
        sql.Run("DELETE FROM displaced_sessions WHERE expires < @0", Now);
        sql.Run("DELETE FROM sessions WHERE player = @0 OR expires < @1", player, Now);
        sql.Run("INSERT INTO sessions VALUES (@0, @1, @2, @3)",
            Hash(session.Token), player, Hash(session.Ticket), NewEnd);
        return session;
    }

    /// <summary>The player who holds the token; 0 for none. A session that is used stays: it is put off daily.</summary>
    public long PlayerOfToken(SqlSession sql, string token)
    {
        var key = Hash(token);
        sql.Run("UPDATE sessions SET expires = @1 WHERE token = @0 AND expires BETWEEN @2 AND @1 - @3",
            key, NewEnd, Now, Calendar.Day);
        return sql.Value<long>("SELECT player FROM sessions WHERE token = @0 AND expires >= @1", key, Now);
    }

    /// <summary>Whether the token was good until its player signed in anew.</summary>
    public static bool IsDisplaced(SqlSession sql, string token) =>
        sql.First("SELECT 1 FROM displaced_sessions WHERE token = @0", Hash(token)) != null;

    public long PlayerOfTicket(SqlSession sql, string ticket) =>
        sql.Value<long>("SELECT player FROM sessions WHERE ticket = @0 AND expires >= @1", Hash(ticket), Now);

    private long Now => clock.GetUtcNow().ToUnixTimeSeconds();

    private long NewEnd => Now + (long)s_session.TotalSeconds;

    private static byte[] Derive(string password, byte[] salt) =>
        Rfc2898DeriveBytes.Pbkdf2(password, salt, Iterations, HashAlgorithmName.SHA256, 32);

    private static string Hash(string secret) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));
}
