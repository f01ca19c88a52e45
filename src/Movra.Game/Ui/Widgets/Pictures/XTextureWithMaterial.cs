namespace Movra.Game;

/// <summary>
/// Does the same as its base class. No shared material is needed, because pictures with the same mask are drawn
/// together anyway.
/// </summary>
public sealed class XTextureWithMaterial : XTextureWithMask;
