namespace Movra.Game;

/// <summary>The options of an <see cref="XRallyInfoPanel"/>, which shows the troops of one member.</summary>
/// <param name="ArrivedKey">The key of the text for troops that have arrived.</param>
/// <param name="ShowsMarch">Whether to show the march while the troops are on the way.</param>
/// <param name="SendHome">Sends the troops home. If this is null, the button is hidden.</param>
/// <param name="Arrived">Called when the march has arrived.</param>
/// <param name="SpedUp">Called each time an item has sped up the march.</param>
public sealed record MemberRowOptions(
    string ArrivedKey, bool ShowsMarch = true, Action? SendHome = null, Action? Arrived = null,
    XUIEventCallback? SpedUp = null, string MassId = "");
