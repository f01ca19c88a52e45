namespace Movra.Game;

/// <summary>
/// Gives a text in the scene the words of the player's language, anew each time that the object appears.
/// </summary>
public sealed class UILocalizeMeshText : Component
{
    /// <summary>The text's key; without one, the text itself is taken for it.</summary>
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

    /// <summary>The text of a key; a key without one is shown less its "s_".</summary>
    public static string Localize(string key)
    {
        var text = Localization.Get(key);
        return text == key && key.Length > 2 && key.StartsWith("s_", StringComparison.Ordinal) ? key[2..] : text;
    }

    protected override void OnStarted() => Apply();

    protected override void OnEnabled()
    {
        if (HasStarted)
            Apply();
    }

    private void Apply()
    {
        if (key == "" && Object.GetComponent<TextMesh>() is { } text)
            key = text.Text;
        if (key != "")
            value = Localize(key);
    }
}
