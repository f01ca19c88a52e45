namespace Movra.Game;

/// <summary>The main screen.</summary>
public class UIMain : XUI
{
    /// <summary>The main screen was last shown over the world map.</summary>
    public static bool inWorld { get; set; }

    /// <summary>The main screen was last shown over a level of the campaign.</summary>
    public static bool inLevel { get; set; }

    /// <summary>Set when the main screen is to invite into an alliance again.</summary>
    public static bool m_show_JoinUnion { get; set; }
}
