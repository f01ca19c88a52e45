namespace Movra.Rules;

/// <summary>What comes back by itself, one at a time, up to a limit. What items bring above it stays.</summary>
public static class RecoveryRule
{
    public const int MaxStamina = 120;

    /// <summary>The seconds in which a portion of energy comes back.</summary>
    public const int EnergyInterval = 300;

    /// <summary>What there is now, and since when the next is on its way.</summary>
    /// <param name="step">The seconds that one takes; 0 when none comes back.</param>
    public static (long Amount, long Since) At(long now, long amount, long since, long step, long limit)
    {
        if (step < 1)
            return (amount, since);
        var gained = Math.Clamp((now - since) / step, 0, Math.Max(0, limit - amount));
        return (amount + gained, amount + gained >= limit ? now : since + gained * step);
    }
}
