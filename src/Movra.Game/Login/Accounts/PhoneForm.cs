namespace Movra.Game;

/// <summary>Checks a phone number and its password before they are sent.</summary>
internal static class PhoneForm
{
    private const int MinNumberLength = 5;

    /// <summary>Returns the key of the text that says what is wrong, or null if nothing is.</summary>
    /// <param name="boundNumber">The number that is already bound to the player; entering it again is an error.</param>
    public static string? FindError(string phone, string password, string? boundNumber = null) =>
        phone.Length < MinNumberLength ? "Maincity_424"
        : phone == boundNumber ? "msg_no_switch"
        : password.Length == 0 ? "Maincity_426"
        : null;
}
