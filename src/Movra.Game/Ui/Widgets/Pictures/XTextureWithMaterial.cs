namespace Movra.Game;

/// <summary>As its base: pictures with one mask are drawn together anyway.</summary>
public sealed class XTextureWithMaterial : XTextureWithMask;
