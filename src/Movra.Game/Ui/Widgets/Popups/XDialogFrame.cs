namespace Movra.Game;

/// <summary>Marks the frame of a screen as that of a dialog: all of them stand on the dark shade, whatever their modal type.</summary>
public sealed class XDialogFrame : Component;
