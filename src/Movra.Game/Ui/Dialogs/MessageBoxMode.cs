namespace Movra.Game;

/// <summary>Which buttons a message box has.</summary>
public enum MessageBoxMode
{
    OK = 0,
    OK_CANCEL = 1,

    /// <summary>Three buttons: OK, No and Cancel.</summary>
    OK_NO_CANCEL = 2,
    CUSTOM = 3,
    CUSTOM_CLOSE = 4,
    OK_CANCLE_CLOSE = 5,
    OK_CANCLE_CLOSE_CUSTOM = 6,
    OK_CANCLE_CUSTOM = 7,
}
