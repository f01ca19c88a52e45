using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>A switch that shows <see cref="Mark"/> while it is on. In each group, at most one toggle is on.</summary>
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

    /// <summary>
    /// The number of the toggle's group. Toggles in the same group switch each other off; 0 is no group.
    /// </summary>
    public int Group { get; set; }

    /// <summary>Whether a click can switch this toggle off, which leaves none on in its group.</summary>
    public bool AllowsNone { get; set; }

    /// <summary>
    /// The name of the <see cref="CallableAttribute">callable</see> method that is called with each new value. It can
    /// belong to this object or to a parent object.
    /// </summary>
    public string Call { get; set; } = "";

    /// <summary>
    /// Called with the new value after each change, also by code, except by <see cref="SetSilently"/>. Copies of the
    /// object have no handlers.
    /// </summary>
    public List<Action<bool>> Handlers { get; } = [];

    /// <summary>Returns the toggle that is on in a group, or null.</summary>
    public static Toggle? FindActive(int group)
    {
        foreach (var toggle in GameHost.Current.Scenes.FindAll<Toggle>())
            if (toggle.Group == group && toggle._value)
                return toggle;
        return null;
    }

    /// <summary>Sets the value without calling any handlers.</summary>
    public void SetSilently(bool value) => Set(value, notify: false);

    void IClickReceiver.OnClick()
    {
        if (_value && Group != 0 && !AllowsNone)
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
