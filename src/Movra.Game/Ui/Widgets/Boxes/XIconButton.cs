namespace Movra.Game;

/// <summary>A button with an icon and a name.</summary>
public class XIconButton : XUIBehaviour
{
    public Sprite? bg => Object.GetComponent<Sprite>();

    public Button? button => Object.GetComponent<Button>();

    public Sprite? icon => FindWidget<Sprite>("icon");

    public Label? label => FindWidget<Label>("name");

    /// <summary>The badge. The screen that owns the button shows and hides it.</summary>
    public Sprite? point => FindWidget<Sprite>("point");

    public virtual void SetData(string iconName, string labelText, string bgName)
    {
        SetIcon(iconName);
        SetLabel(labelText);
        SetBg(bgName);
    }

    /// <summary>Sets the icon. An empty name hides it.</summary>
    public virtual void SetIcon(string iconName)
    {
        if (icon is not { } sprite)
            return;
        sprite.Object.SetActive(!string.IsNullOrEmpty(iconName));
        if (!string.IsNullOrEmpty(iconName))
            sprite.SetSpriteName(iconName);
    }

    public virtual void SetLabel(string text)
    {
        if (label is { } nameLabel)
            nameLabel.Text = text;
    }

    /// <summary>Sets the background. An empty name changes nothing.</summary>
    public virtual void SetBg(string bgName)
    {
        if (string.IsNullOrEmpty(bgName))
            return;
        bg.SetSpriteName(bgName);
        button.SetButtonSpriteName(bgName);
    }

    public virtual void SetGray(bool isGray)
    {
        SetIconGray(isGray);
        SetBgGray(isGray);
    }

    public virtual void SetIconGray(bool isGray) => icon.SetGrey(isGray);

    /// <summary>Turns the whole button grey, including its icon, or restores its colours.</summary>
    public virtual void SetBgGray(bool isGray) => bg.SetGrey(isGray);
}
