namespace Movra.Game;

/// <summary>One tab in a row of tabs, with its highlight, name, badge and icon.</summary>
public sealed class ToggleItem
{
    public static readonly Color UnselectColor = Color.FromBytes(183, 163, 123);

    public SceneObject Root { get; private set; } = null!;

    /// <summary>The highlight that is shown while the tab is selected.</summary>
    public SceneObject? Select { get; private set; }

    public Label? NameLabel { get; private set; }

    public string Name { get; private set; } = "";

    public SceneObject? Point { get; private set; }

    public Sprite? Icon { get; private set; }

    /// <summary>Uses an object as this tab, and gives it the tab's name.</summary>
    public void Init(SceneObject root, string name)
    {
        (Root, Name, root.Name) = (root, name, name);
        Select = root.FindSubObject("Select");
        NameLabel = root.FindWidget<Label>("name");
        Point = root.FindSubObject("Point") ?? root.FindSubObject("point");
        Icon = root.FindWidget<Sprite>("Icon");
        Select?.SetActive(false);
        Point?.SetActive(false);
    }

    public void SetName(string toggleName)
    {
        if (NameLabel != null)
            NameLabel.Text = toggleName;
    }

    public void SetIconSprite(string spriteName) => Icon.SetSpriteName(spriteName);

    public void ShowPoint(bool active) => Point?.SetActive(active);

    public void Toggle(bool isOn)
    {
        Select?.SetActive(isOn);
        if (Icon != null)
            Icon.Color = isOn ? Color.White : UnselectColor;
    }
}
