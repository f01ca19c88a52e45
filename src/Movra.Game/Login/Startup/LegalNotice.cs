namespace Movra.Game;

/// <summary>Who publishes the game in a region, on the screens before the login.</summary>
internal static class LegalNotice
{
    /// <summary>Fills the labels "publish_copyright" and "copyright" with the texts that the region names.</summary>
    public static void Show(XUIBehaviour screen)
    {
        foreach (var line in (ReadOnlySpan<string>)["publish_copyright", "copyright"])
            if (screen.FindWidget<Label>(line) is { } label)
                label.Text = ResourceManager.serverConfig.GetString(line) is { Length: > 0 } key
                    ? Localization.Get(key)
                    : "";
    }
}
