namespace Movra.Game;

/// <summary>The cost of one or more hero levels, in the currencies "HEP", "M" and "H_DUST".</summary>
public readonly record struct HeroLevelCost(int Exp, int Money, int Dust);
