namespace Movra.Game;

/// <summary>The main screen.</summary>
public class UIMain : XUI
{
    /// <summary>Set when the main screen is to invite into an alliance again.</summary>
    public static bool m_show_JoinUnion { get; set; }
}
