namespace Movra.Engine.Templates;

/// <summary>One component of a template with the values of its settings, in the order in which they are set.</summary>
internal sealed class TemplateComponent(Type type)
{
    private readonly List<(ComponentSettings.Setting Setting, TemplateValue Value)> _values = [];

    public Type Type => type;

    /// <summary>The component's index in the template.</summary>
    public int Index { get; set; }

    public void Set(ComponentSettings.Setting setting, TemplateValue value)
    {
        _values.RemoveAll(v => v.Setting == setting);
        _values.Add((setting, value));
    }

    public TemplateValue? Find(ComponentSettings.Setting setting) => _values.Find(v => v.Setting == setting).Value;

    public void Apply(Component component, TemplateInstance instance)
    {
        foreach (var (setting, value) in _values)
        {
            try
            {
                setting.Set(component, value.CreateValue(instance));
            }
            catch (Exception e)
            {
                Log.Exception(e, component);
            }
        }
    }
}
