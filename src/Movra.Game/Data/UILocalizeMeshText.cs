namespace Movra.Game;

/// <summary>Translates a text in the scene into the player's language whenever its object appears.</summary>
public sealed class UILocalizeMeshText : Component
{
    /// <summary>The key of the text. If it is empty, the displayed text is used as the key.</summary>
    public string key { get; set; } = "";

    [NotInTemplate]
    public string value
    {
        set
        {
            if (value != "" && Object.GetComponent<TextMesh>() is { } text)
                text.Text = value;
        }
    }

    /// <summary>Returns the text of a key. If there is none, returns the key without its prefix "s_".</summary>
    public static string Localize(string key)
    {
        var text = Localization.Get(key);
        return text == key && key.Length > 2 && key.StartsWith("s_", StringComparison.Ordinal) ? key[2..] : text;
    }

    protected override void OnStarted() => ShowTranslation();

    protected override void OnEnabled()
    {
        if (HasStarted)
            ShowTranslation();
    }

    private void ShowTranslation()
    {
        if (key == "" && Object.GetComponent<TextMesh>() is { } text)
            key = text.Text;
        if (key != "")
            value = Localize(key);
    }
}
