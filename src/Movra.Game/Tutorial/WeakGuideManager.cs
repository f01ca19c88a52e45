namespace Movra.Game;

/// <summary>Hints that lead the player without holding him.</summary>
public partial class WeakGuideManager
{
    /// <summary>The "heroId" that the heroes' screens point at, and the "type" of what is to be done with him.</summary>
    public static JsonTree _guideHero { get; set; } = new();

    /// <summary>1 after a hero was reset.</summary>
    public static int _lastResetHero { get; set; }

    /// <summary>The kind of the last draw in the tavern; -1 for none since it was entered.</summary>
    public static int lastLotteryType { get; set; } = -1;
}
