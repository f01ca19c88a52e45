using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>
/// A drop-down list of texts. A click opens <see cref="Menu"/>, which has an entry for each option, copied from its
/// first child with a label. A press anywhere else closes the menu.
/// </summary>
[TemplateKind("popup", typeof(Sprite), typeof(TouchArea))]
public sealed class PopupList : Component, IClickReceiver
{
    private List<string> _options = [];
    private int _selected;
    private bool _created;
    private bool _optionsChanged = true;

    public List<string> Options
    {
        get => _options;
        set
        {
            _options = value;
            _optionsChanged = true;
            UpdateLabel();
        }
    }

    /// <summary>The index of the selected option; -1 for none.</summary>
    public int Selected
    {
        get => _selected;
        set
        {
            value = Math.Clamp(value, -1, Math.Max(_options.Count - 1, 0));
            if (_selected == value)
                return;
            _selected = value;
            if (!_created)
                return;
            UpdateLabel();
            for (var i = 0; i < Handlers.Count; i++)
                Handlers[i](value);
            if (Call.Length > 0)
                WidgetTree.CallUpwards(Object, Call, value);
        }
    }

    /// <summary>The selected text, or an empty string.</summary>
    public string Value => _selected >= 0 && _selected < _options.Count ? _options[_selected] : "";

    /// <summary>
    /// The label that shows the selected text; null for the first label on the object or its children.
    /// </summary>
    public Label? Label { get; set; }

    /// <summary>The object that opens as the menu; null for the child "menu".</summary>
    public SceneObject? Menu { get; set; }

    /// <summary>
    /// The name of the <see cref="CallableAttribute">callable</see> method that is called with the index of each new
    /// selection. It can belong to this object or to a parent object.
    /// </summary>
    public string Call { get; set; } = "";

    /// <summary>
    /// Called with the index after each change, also by code. Copies of the object have no handlers.
    /// </summary>
    public List<Action<int>> Handlers { get; } = [];

    private SceneObject? MenuObject => Menu != null ? Menu : Object.Find("menu");

    public void SetOpen(bool open)
    {
        if (MenuObject is not { } menu)
            return;
        if (open && _optionsChanged)
            UpdateEntries(menu);
        if (open)
            WidgetTree.BringToFront(menu);
        menu.SetActive(open);
    }

    protected internal override void OnCreated()
    {
        _created = true;
        MenuObject?.SetActive(false);
        UpdateLabel();
    }

    protected internal override void OnEnabled() => PointerEvents.Current.Pressed += OnAnyPress;

    protected internal override void OnDisabled() => PointerEvents.Current.Pressed -= OnAnyPress;

    void IClickReceiver.OnClick() => SetOpen(MenuObject is { ActiveSelf: false });

    private void OnAnyPress(SceneObject? o, bool pressed)
    {
        if (!pressed || MenuObject is not { ActiveSelf: true } menu)
            return;
        if (o is null || !(ReferenceEquals(o, Object) || ReferenceEquals(o, menu) || o.IsDescendantOf(menu)))
            menu.SetActive(false);
    }

    private void UpdateEntries(SceneObject menu)
    {
        var entries = menu.Children
            .Where(c => !c.IsBeingDestroyed && c.GetComponentInChildren<Label>() is not null).ToList();
        if (entries.Count == 0)
            return;
        _optionsChanged = false;
        for (var i = 0; i < Math.Max(entries.Count, _options.Count); i++)
        {
            var entry = i < entries.Count ? entries[i] : entries[0].Clone(menu);
            entry.SetActive(i < _options.Count);
            if (i >= _options.Count)
                continue;
            var index = i;
            entry.GetComponentInChildren<Label>()!.Text = _options[i];
            EventListener.GetOrAdd(entry).Click = _ =>
            {
                SetOpen(false);
                Selected = index;
            };
        }
    }

    private void UpdateLabel()
    {
        if (!_created)
            return;
        var label = Label != null ? Label : Object.GetComponentInChildren<Label>();
        if (label != null)
            label.Text = Value;
    }
}
