using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>On or off. It shows <see cref="Mark"/> while it is on. Of those of one group, at most one is on.</summary>
[TemplateKind("toggle", typeof(Sprite), typeof(TouchArea))]
public sealed class Toggle : Component, IClickReceiver
{
    private bool _value;
    private bool _created;

    public bool Value
    {
        get => _value;
        set => Set(value, notify: true);
    }

    /// <summary>The object that is shown while the toggle is on.</summary>
    public SceneObject? Mark { get; set; }

    /// <summary>Toggles of the same number, except 0, switch each other off.</summary>
    public int Group { get; set; }

    /// <summary>Whether a click can switch off the only one that is on in its group.</summary>
    public bool CanBeNone { get; set; }

    /// <summary>A callable method that hears the new value, on the nearest object above that has it.</summary>
    public string Call { get; set; } = "";

    /// <summary>Run after each real change, also one made by code. Copies start without any.</summary>
    public List<Action<bool>> Handlers { get; } = [];

    /// <summary>The one that is on in a group, or null.</summary>
    public static Toggle? ActiveIn(int group)
    {
        foreach (var toggle in GameHost.Current.Scenes.FindAll<Toggle>())
            if (toggle.Group == group && toggle._value)
                return toggle;
        return null;
    }

    /// <summary>Changes the value without telling anyone.</summary>
    public void SetSilently(bool value) => Set(value, notify: false);

    void IClickReceiver.OnClick()
    {
        if (_value && Group != 0 && !CanBeNone)
            return;
        Value = !_value;
    }

    protected internal override void OnCreated()
    {
        _created = true;
        ShowMark();
    }

    private void Set(bool value, bool notify)
    {
        if (_value == value)
            return;
        _value = value;
        if (!_created)
            return;
        ShowMark();
        if (value && Group != 0)
            SwitchOthersOff(notify);
        if (!notify)
            return;
        for (var i = 0; i < Handlers.Count; i++)
            Handlers[i](value);
        if (Call.Length > 0)
            WidgetTree.CallUpwards(Object, Call, value);
    }

    private void SwitchOthersOff(bool notify)
    {
        foreach (var toggle in GameHost.Current.Scenes.FindAll<Toggle>())
            if (toggle.Group == Group && !ReferenceEquals(toggle, this))
                toggle.Set(false, notify);
    }

    private void ShowMark()
    {
        if (Mark != null)
            Mark.SetActive(_value);
    }
}
