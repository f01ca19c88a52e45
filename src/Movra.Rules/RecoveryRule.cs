namespace Movra.Rules;

/// <summary>
/// Amounts that recover by themselves, one unit at a time, up to a limit. An amount above the limit, for example from
/// items, is kept.
/// </summary>
public static class RecoveryRule
{
    public const int MaxStamina = 120;

    /// <summary>The seconds in which one unit of energy recovers.</summary>
    public const int SecondsPerEnergy = 300;

    /// <summary>Returns the current amount, and the time at which the recovery of the next unit began.</summary>
    /// <param name="interval">The seconds in which one unit recovers, or 0 if nothing recovers.</param>
    public static (long Amount, long Since) CalculateCurrent(long now, long amount, long since, long interval,
        long limit)
    {
        if (interval < 1)
            return (amount, since);
        var gained = Math.Clamp((now - since) / interval, 0, Math.Max(0, limit - amount));
        return (amount + gained, amount + gained >= limit ? now : since + gained * interval);
    }
}
