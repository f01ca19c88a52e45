namespace Movra.Game;

/// <summary>What a screen wants of an <see cref="XRallyInfoPanel"/>.</summary>
/// <param name="ArrivedKey">The text for troops that are there.</param>
/// <param name="MayBeOnWay">Off for a row that never shows a march, whatever its times.</param>
/// <param name="SendHome">Null hides that button.</param>
/// <param name="Arrived">Hears when the march's time is up.</param>
/// <param name="SpedUp">Hears of each item that has sped the march.</param>
public sealed record MemberRowOptions(
    string ArrivedKey, bool MayBeOnWay = true, Action? SendHome = null, Action? Arrived = null,
    XUIEventCallback? SpedUp = null, string MassId = "");
