using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>
/// Lets the player choose one of several texts. A click shows <see cref="Menu"/>, which holds an entry for each, copied
/// from its first child with a label; a press anywhere else hides it again.
/// </summary>
[TemplateKind("popup", typeof(Sprite), typeof(TouchArea))]
public sealed class PopupList : Component, IClickReceiver
{
    private List<string> _options = [];
    private int _selected;
    private bool _created;
    private bool _optionsStale = true;

    public List<string> Options
    {
        get => _options;
        set
        {
            _options = value;
            _optionsStale = true;
            Show();
        }
    }

    /// <summary>The number of the chosen option, from 0; -1 for none.</summary>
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
            Show();
            for (var i = 0; i < Handlers.Count; i++)
                Handlers[i](value);
            if (Call.Length > 0)
                WidgetTree.CallUpwards(Object, Call, value);
        }
    }

    /// <summary>The chosen text, or an empty one.</summary>
    public string Value => _selected >= 0 && _selected < _options.Count ? _options[_selected] : "";

    /// <summary>Shows the chosen text; null for the first label on the object or below it.</summary>
    public Label? Label { get; set; }

    /// <summary>What opens; null for the child "menu".</summary>
    public SceneObject? Menu { get; set; }

    /// <summary>
    /// A callable method that hears the number of the chosen option, on the nearest object above that has it.
    /// </summary>
    public string Call { get; set; } = "";

    /// <summary>Run after each change, also one made by code. Copies start without any.</summary>
    public List<Action<int>> Handlers { get; } = [];

    private SceneObject? OpenMenu => Menu != null ? Menu : Object.Find("menu");

    public void Open(bool open)
    {
        if (OpenMenu is not { } menu)
            return;
        if (open && _optionsStale)
            MakeEntries(menu);
        if (open)
            WidgetTree.BringToFront(menu);
        menu.SetActive(open);
    }

    protected internal override void OnCreated()
    {
        _created = true;
        OpenMenu?.SetActive(false);
        Show();
    }

    protected internal override void OnEnabled() => PointerEvents.Current.Pressed += OnAnyPress;

    protected internal override void OnDisabled() => PointerEvents.Current.Pressed -= OnAnyPress;

    void IClickReceiver.OnClick() => Open(OpenMenu is { ActiveSelf: false });

    private void OnAnyPress(SceneObject? o, bool pressed)
    {
        if (!pressed || OpenMenu is not { ActiveSelf: true } menu)
            return;
        if (o is null || !(ReferenceEquals(o, Object) || ReferenceEquals(o, menu) || o.IsDescendantOf(menu)))
            menu.SetActive(false);
    }

    private void MakeEntries(SceneObject menu)
    {
        var entries = menu.Children.Where(c => !c.IsDying && c.GetComponentInChildren<Label>() is not null).ToList();
        if (entries.Count == 0)
            return;
        _optionsStale = false;
        for (var i = 0; i < Math.Max(entries.Count, _options.Count); i++)
        {
            var entry = i < entries.Count ? entries[i] : entries[0].Clone(menu);
            entry.SetActive(i < _options.Count);
            if (i >= _options.Count)
                continue;
            var index = i;
            entry.GetComponentInChildren<Label>()!.Text = _options[i];
            EventListener.Of(entry).Click = _ =>
            {
                Open(false);
                Selected = index;
            };
        }
    }

    private void Show()
    {
        if (!_created)
            return;
        var label = Label != null ? Label : Object.GetComponentInChildren<Label>();
        if (label != null)
            label.Text = Value;
    }
}
