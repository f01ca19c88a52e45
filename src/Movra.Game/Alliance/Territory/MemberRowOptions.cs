namespace Movra.Game;

/// <summary>The options of an <see cref="XRallyInfoPanel"/>, which shows the troops of one member.</summary>
/// <param name="ArrivedKey">The key of the text for troops that have arrived.</param>
/// <param name="MayBeOnWay">False if the row must not show a march, whatever times the record contains.</param>
/// <param name="SendHome">Sends the troops home. If this is null, the button is hidden.</param>
/// <param name="Arrived">Called when the march has arrived.</param>
/// <param name="SpedUp">Called each time an item has sped up the march.</param>
public sealed record MemberRowOptions(
    string ArrivedKey, bool MayBeOnWay = true, Action? SendHome = null, Action? Arrived = null,
    XUIEventCallback? SpedUp = null, string MassId = "");
