namespace Movra.Game;

/// <summary>Selects the version of a sprite for the player's language whenever its object appears.</summary>
public sealed class UILocalizeSprite : Component
{
    private string m_key = "";

    /// <summary>The name of the sprite, without the suffix for the language.</summary>
    public string key
    {
        get => m_key;
        set
        {
            m_key = value;
            if (HasStarted)
                Localize();
        }
    }

    [NotInTemplate]
    public string value
    {
        set
        {
            if (value != "" && Object.GetComponent<Sprite>() is { } sprite)
                sprite.SetLangSprite(value, true);
        }
    }

    protected override void OnStarted() => Localize();

    protected override void OnEnabled()
    {
        if (HasStarted)
            Localize();
    }

    private void Localize()
    {
        if (m_key == "")
            Log.Error("must set localize sprite key");
        else
            value = m_key;
    }
}
