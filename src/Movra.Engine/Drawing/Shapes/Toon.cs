namespace Movra.Engine.Drawing.Shapes;

/// <summary>The shapes below it are a character's: lit in two tones with a rim, and drawn round with ink.</summary>
public sealed class Toon : Component;
