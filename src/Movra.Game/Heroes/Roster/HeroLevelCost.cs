namespace Movra.Game;

/// <summary>What levels of a hero cost, in "HEP", "M" and "H_DUST".</summary>
public readonly record struct HeroLevelCost(int Exp, int Money, int Dust);
