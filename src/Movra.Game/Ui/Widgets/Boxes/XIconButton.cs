namespace Movra.Game;

/// <summary>A button with an icon and a name.</summary>
public class XIconButton : XUIBehaviour
{
    public Sprite? bg => Object.GetComponent<Sprite>();

    public Button? button => Object.GetComponent<Button>();

    public Sprite? icon => FindWidget<Sprite>("icon");

    public Label? label => FindWidget<Label>("name");

    /// <summary>The red point, for the owner to show.</summary>
    public Sprite? point => FindWidget<Sprite>("point");

    public virtual void SetData(string icon_name, string label_name, string bg_name)
    {
        SetIcon(icon_name);
        SetLabel(label_name);
        SetBg(bg_name);
    }

    /// <summary>An empty name hides the icon.</summary>
    public virtual void SetIcon(string icon_name)
    {
        if (icon is not { } sprite)
            return;
        sprite.Object.SetActive(!string.IsNullOrEmpty(icon_name));
        if (!string.IsNullOrEmpty(icon_name))
            sprite.SetSpriteName(icon_name);
    }

    public virtual void SetLabel(string text)
    {
        if (label is { } shown)
            shown.Text = text;
    }

    /// <summary>An empty name changes nothing.</summary>
    public virtual void SetBg(string bg_name)
    {
        if (string.IsNullOrEmpty(bg_name))
            return;
        bg.SetSpriteName(bg_name);
        button.SetButtonSpriteName(bg_name);
    }

    public virtual void SetGray(bool isGray)
    {
        SetIconGray(isGray);
        SetBgGray(isGray);
    }

    public virtual void SetIconGray(bool isGray) => icon.SetGrey(isGray);

    /// <summary>Takes the colour from the whole button, icon included.</summary>
    public virtual void SetBgGray(bool isGray) => bg.SetGrey(isGray);
}
