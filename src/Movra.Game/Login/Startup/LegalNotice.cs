namespace Movra.Game;

/// <summary>The publisher's copyright notices on the screens before the login.</summary>
internal static class LegalNotice
{
    /// <summary>
    /// Fills the labels "publish_copyright" and "copyright" with the texts that the region's configuration names.
    /// </summary>
    public static void Show(XUIBehaviour screen)
    {
        foreach (var labelName in (ReadOnlySpan<string>)["publish_copyright", "copyright"])
            if (screen.FindWidget<Label>(labelName) is { } label)
                label.Text = ResourceManager.serverConfig.GetString(labelName) is { Length: > 0 } key
                    ? Localization.Get(key)
                    : "";
    }
}
