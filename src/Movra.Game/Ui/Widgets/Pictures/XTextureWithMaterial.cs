namespace Movra.Game;

/// <summary>
/// The same as its base class. It needs no shared material, because pictures with the same mask are drawn together
/// anyway.
/// </summary>
public sealed class XTextureWithMaterial : XTextureWithMask;
