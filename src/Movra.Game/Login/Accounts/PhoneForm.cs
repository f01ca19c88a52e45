namespace Movra.Game;

/// <summary>What a phone number and its password have to be like.</summary>
internal static class PhoneForm
{
    private const int MinNumberLength = 5;

    /// <summary>The text that tells what is wrong; null when nothing is.</summary>
    /// <param name="current">The number that can't be taken again.</param>
    public static string? FindError(string phone, string password, string? current = null) =>
        phone.Length < MinNumberLength ? "Maincity_424"
        : phone == current ? "msg_no_switch"
        : password.Length == 0 ? "Maincity_426"
        : null;
}
