namespace Movra.Game;

/// <summary>Does nothing itself. Other effects check whether a unit has this effect.</summary>
public sealed class FlagEffect(JsonTree prop) : XObjectEffect(prop);
