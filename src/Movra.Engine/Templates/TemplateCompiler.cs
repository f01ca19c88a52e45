/*
 * Turns the XML of a template into a tree of nodes with components and settings. Compile starts at
 * the file's root; CompileObject then calls itself through CompileChildren for nested objects, and
 * through CompilePart and CompileFile for elements that stand for another file. A TemplateScope
 * goes along with each call and holds the parameter values, the slots and the link to the file
 * that uses the part. Most mistakes in a template are added to the issues and compilation goes on,
 * but a tree that is too large or too deep throws. Values that can't be read at once are resolved
 * after the whole tree exists, and only then are clips and models baked.
 */
using System.Numerics;
using System.Xml.Linq;
using Movra.Engine.Animation;
using Movra.Engine.Assets;
using Movra.Engine.Drawing.Shapes;

namespace Movra.Engine.Templates;

/// <summary>
/// Converts a template's XML elements to a tree of nodes. Inserts the reusable templates (kit parts), styles and
/// parameters that the elements use.
/// </summary>
internal sealed class TemplateCompiler(AssetStore store, TemplateLoader loader, ICollection<TemplateIssue> issues)
{
    // Limits the size of the tree, because even a small file can create any number of objects through nested parts.
    private const int MaxObjects = 100_000;
    /// <summary>
    /// Also bounds the recursion, which could otherwise overflow the stack.
    /// </summary>
    private const int MaxDepth = 200;
    private const string IntoElement = "into";

    /// <summary>
    /// Collects the deferred values of all files in the tree, which Compile resolves at the end.
    /// </summary>
    private readonly ValueReader _values = new(store, loader);
    /// <summary>
    /// Counts calls of CompileObject, so an element that uses a part counts in addition to the
    /// part's own object. It isn't reset between calls of Compile.
    /// </summary>
    private int _objectCount;

    public TemplateNode Compile(string path, XElement root)
    {
        var file = path + ".xml";
        // No element uses the outermost file, so its parameters keep their defaults.
        var scope = new TemplateScope(file, GetParameterValues(root, file, []));
        var rootNode = CompileFile(root, scope, null, Path.GetFileName(path), []);
        // Uses an index, because resolving a call can add its argument to the list.
        for (var i = 0; i < _values.DeferredValues.Count; i++)
            if (_values.DeferredValues[i].Resolve() is { } problem)
                Report(_values.DeferredValues[i].Source, problem);
        ClipBaker.Bake(rootNode);
        ModelBaker.Bake(rootNode);
        return rootNode;
    }

    /// <summary>Returns a label that is shown in place of an unreadable template.</summary>
    public TemplateNode CreatePlaceholder(string path) => CreatePlaceholder(null, Path.GetFileName(path), path);

    private static TemplateNode CreatePlaceholder(TemplateNode? parent, string name, string text)
    {
        var node = new TemplateNode(parent, name);
        // Without a "label" kind, the placeholder is an empty node that still holds the place in
        // the tree.
        if (ComponentTypes.FindKind("label") is not { } label)
            return node;
        foreach (var type in label.Components)
            node.Add(type);
        if (ComponentSettings.Of(label.Components[0]).Find("text") is { } setting)
            node.Components[0].Set(setting, new ConstantValue($"?{text}?"));
        return node;
    }

    /// <summary>
    /// Compiles a file. If the file has exactly one object at its top level, that object represents the file and also
    /// gets the components of the top level. Otherwise, an additional object contains everything.
    /// </summary>
    private TemplateNode CompileFile(
        XElement root, TemplateScope scope, TemplateNode? parent, string name,
        IEnumerable<TemplateAttribute> usageAttributes)
    {
        // A lone slot doesn't count as the only object, because it can expand to no objects or to
        // several. The root element itself then becomes the enclosing object.
        if (!IsFileRoot(root) || root.Elements().Where(IsObject).ToArray() is not [var onlyObject]
            || onlyObject.Name.LocalName == "slot")
            return scope.Root = CompileObject(root, scope, parent, name, usageAttributes);
        var node = scope.Root = CompileObject(onlyObject, scope, parent, name, usageAttributes);
        // Runs after the object is complete, so a component at the top level can replace one that
        // the object added itself.
        foreach (var component in root.Elements().Where(e => !IsObject(e)))
            CompileComponent(component, scope, node);
        return node;
    }

    /// <summary>
    /// Collects the attributes first, since they decide which part is used and which style applies.
    /// An element that names a part is handed to CompilePart; any other becomes a node, with its
    /// style, attributes and children applied in this order.
    /// </summary>
    private TemplateNode CompileObject(
        XElement element, TemplateScope scope, TemplateNode? parent, string name,
        IEnumerable<TemplateAttribute> usageAttributes)
    {
        if (++_objectCount > MaxObjects || parent?.Depth > MaxDepth)
            throw new InvalidDataException("too many objects");
        // Keeps the order in which settings are applied, and ignores case so that "Size" replaces
        // "size" instead of standing beside it.
        var attributes = new OrderedDictionary<string, TemplateAttribute>(StringComparer.OrdinalIgnoreCase);
        var isFile = IsFileRoot(element);
        // The attributes of a file's root declare parameters and aren't settings of an object.
        foreach (var attribute in isFile ? [] : element.Attributes())
            attributes[attribute.Name.LocalName] = Substitute(attribute, scope, scope.File);
        // Comes second, so the element that uses a part wins: if the part's object says size="10"
        // and its user says size="20", the result is 20.
        foreach (var attribute in usageAttributes)
            attributes[attribute.Name] = attribute;

        var kindName = element.Name.LocalName;
        var kind = ComponentTypes.FindKind(kindName);
        // Any name that is neither a kind, "object" nor a file root is taken for a part.
        if (kind == null && kindName != "object" && !isFile)
        {
            var path = "UI/parts/" + kindName;
            if (kindName == "part")
            {
                // Removes "of" so that it isn't passed on to the part as a setting. Its value is
                // the full path, without the "UI/parts/" prefix.
                path = attributes.Remove("of", out var of) ? of.Value : "";
                // An element that is still named "part" gets the last section of the path:
                // "shop/row" gives "row".
                name = name == kindName ? Path.GetFileName(path) : name;
            }
            var part = store.Templates.FindPart(path, issues);
            // A part inside itself would recurse without end, so it is reported and replaced by a
            // placeholder.
            if (part != null && !scope.IsWithin(part.File))
                return CompilePart(part, element, scope, parent, name, attributes.Values);
            Report(element, scope, part != null
                ? $"{path} contains itself"
                : $"there is no element or part {(kindName == "part" ? path : kindName)}");
            return CreatePlaceholder(parent, name, kindName);
        }

        var node = new TemplateNode(parent, name);
        foreach (var type in kind?.Components ?? [])
            node.Add(type);
        // Marks the border between the components of the kind, which receive the element's
        // attributes, and those added later by component elements, which have attributes of their
        // own.
        node.KindComponentCount = node.Components.Count;
        // Remove comes first in the condition, so that even an empty style is taken out and not
        // reported as an unknown setting.
        if (attributes.Remove("style", out var style) && style.Value.Length > 0)
            ApplyStyle(node, style, scope, attributes);
        foreach (var attribute in attributes.Values)
            if (!ApplyToObject(node, attribute))
                ApplyToComponents(node, 0, node.KindComponentCount, kindName, attribute);
        CompileChildren(element.Elements(), scope, node);
        // Must follow CompileChildren, because component elements at the top level add to the
        // node's components.
        node.IsWrapper = isFile && node.Components.Count == 0;
        return node;
    }

    /// <summary>
    /// Gives the part its own scope, which remembers the using element and that element's scope, so
    /// that FillSlot can fetch the children written there.
    /// </summary>
    private TemplateNode CompilePart(
        TemplatePart part, XElement element, TemplateScope scope, TemplateNode? parent, string name,
        IEnumerable<TemplateAttribute> attributes)
    {
        var usageAttributes = attributes.ToList();
        var partScope =
            new TemplateScope(part.File, GetParameterValues(part.Root, part.File, usageAttributes), element, scope);
        // Parameters have done their work in the new scope. The remaining attributes are settings
        // for the part's top object.
        usageAttributes.RemoveAll(a => IsParameter(part.Root, a));
        var node = CompileFile(part.Root, partScope, parent, name, usageAttributes);
        // The slots are known only after CompileFile has met them, so children without a matching
        // slot are reported here. If a slot's name contains a parameter, the names aren't checked.
        foreach (var child in element.Elements())
        {
            if (!IsObject(child))
                CompileComponent(child, scope, node);
            else if (partScope.Slots.Count == 0)
                Report(child, scope, $"{element.Name.LocalName} has no slot for children");
            else if (child.Name == IntoElement && !partScope.HasVariableSlots)
                foreach (var slot in SlotNamesOf(child).Where(slot => !partScope.Slots.Contains(slot)))
                    Report(child, scope, $"{element.Name.LocalName} has no slot \"{slot}\"");
        }
        return node;
    }

    /// <summary>
    /// Returns the values that the attributes in a file can refer to: the values of the theme, and the file's
    /// parameters with their defaults or the values set by the element that uses the file.
    /// </summary>
    private Dictionary<string, string> GetParameterValues(
        XElement root, string file, IReadOnlyList<TemplateAttribute> usageAttributes)
    {
        // Defaults are substituted with the theme's values only, so one parameter's default can't
        // refer to another parameter.
        var theme = new TemplateScope(file, store.Templates.Theme.Values);
        // A copy, because the parameters are written over it: a file's default replaces a theme
        // value of the same name, and the using element's value replaces the default.
        var values = new Dictionary<string, string>(store.Templates.Theme.Values);
        foreach (var parameter in IsFileRoot(root) ? root.Attributes() : [])
            values[parameter.Name.LocalName] = theme.Substitute(parameter.Value);
        foreach (var attribute in usageAttributes)
            if (IsParameter(root, attribute))
                values[attribute.Name] = attribute.Value;
        return values;
    }

    private void CompileChildren(IEnumerable<XElement> elements, TemplateScope scope, TemplateNode node)
    {
        foreach (var child in elements)
        {
            if (!IsObject(child))
                CompileComponent(child, scope, node);
            else if (child.Name.LocalName != "slot")
                node.Children.Add(CompileObject(child, scope, node, child.Name.LocalName, []));
            else
                FillSlot(child, scope, node);
        }
    }

    /// <summary>
    /// Replaces a slot by the children of the element that uses the part, or by the slot's own children if there are
    /// none. A slot with a name gets the children of <c>&lt;into slot="name"></c>, which can list several slots.
    /// </summary>
    private void FillSlot(XElement slot, TemplateScope scope, TemplateNode node)
    {
        var nameAttribute = (string?)slot.Attribute("name") ?? "";
        var name = scope.Substitute(nameAttribute);
        // Recorded even if the slot falls back to its own children, because CompilePart checks
        // against this list.
        scope.Slots.Add(name);
        scope.HasVariableSlots |= name != nameAttribute;
        // There is no using element when the file is compiled by itself; its slots then show their
        // own children.
        var usageChildren = scope.UsageElement?.Elements() ?? [];
        // A named slot takes everything inside the matching "into" elements, components included.
        // The unnamed slot takes only objects, since CompilePart adds the components to the part's
        // top object.
        var slotChildren = name != ""
            ? usageChildren.Where(e => e.Name == IntoElement && SlotNamesOf(e).Contains(name)).Elements().ToArray()
            : usageChildren.Where(e => IsObject(e) && e.Name != IntoElement).ToArray();
        // Children from the using element refer to the parameters of the file they were written
        // in, so they need the outer scope. It exists here, because children are found only if
        // there is a using element.
        if (slotChildren.Length > 0)
            CompileChildren(slotChildren, scope.OuterScope!, node);
        else
            CompileChildren(slot.Elements(), scope, node);
    }

    /// <summary>
    /// "header footer" gives two names, and the same children then fill both slots.
    /// </summary>
    private static string[] SlotNamesOf(XElement into) => ((string?)into.Attribute("slot") ?? "").Split(' ');

    private void CompileComponent(XElement element, TemplateScope scope, TemplateNode node)
    {
        var name = element.Name.LocalName;
        if (ComponentTypes.Find(name) is not { } type)
        {
            Report(element, scope, $"there is no component {name}");
            return;
        }
        // A component replaces the first one whose class it derives from, along with the settings
        // made on it. The search starts behind the kind's components, so those stay. A second
        // component of the same class is added beside the first.
        if (node.Components.FindIndex(node.KindComponentCount,
            other => type.IsSubclassOf(other.Type)) is >= 0 and var replacedIndex)
            node.Components.RemoveAt(replacedIndex);
        node.Add(type);
        // The range covers just the new component, so its attributes can't reach another one.
        foreach (var attribute in element.Attributes())
            ApplyToComponents(node, node.Components.Count - 1, node.Components.Count, name,
                Substitute(attribute, scope, scope.File));
        if (element.HasElements)
            Report(element, scope, $"{name} is a component and can't have children: put them beside it");
    }

    private void ApplyStyle(
        TemplateNode node, TemplateAttribute style, TemplateScope scope,
        OrderedDictionary<string, TemplateAttribute> attributes)
    {
        if (store.Templates.Theme.FindStyle(style.Value) is not { } settings)
        {
            Report(style, $"there is no style {style.Value}");
            return;
        }
        var index = 0;
        // Inserts the style's settings in front in their own order and skips those that the
        // element sets itself. They use the element's parameters, but problems are reported in the
        // theme's file.
        foreach (var setting in settings)
            if (!attributes.ContainsKey(setting.Name.LocalName))
                attributes.Insert(index++, setting.Name.LocalName, Substitute(setting, scope, Theme.File));
    }

    /// <summary>
    /// Sets an attribute that every object has, whatever its kind. Returns false for all other attributes.
    /// </summary>
    private bool ApplyToObject(TemplateNode node, TemplateAttribute attribute)
    {
        var text = attribute.Value;
        // Numbers are parsed only for the names that need them. The list patterns below then check
        // how many there are.
        var numbers = attribute.Name is "x" or "y" or "z" or "turn" or "scale" ? ValueReader.ParseNumbers(text) : null;
        switch (attribute.Name, numbers)
        {
            case ("name", _):
                // An empty name, for example from an optional parameter, keeps the name the node
                // already has.
                node.Name = text.Length > 0 ? text : node.Name;
                node.HasOwnName = text.Length > 0;
                break;
            case ("tag", _):
                node.Tag = text;
                break;
            case ("layer", _):
                node.Layer = text.Length > 0 ? Layers.Get(text) : null;
                break;
            case ("active", _) when bool.TryParse(text, out var active):
                node.Active = active;
                break;
            case ("x", [var x]):
                node.Position = node.Position with { X = x };
                break;
            case ("y", [var y]):
                node.Position = node.Position with { Y = y };
                break;
            case ("z", [var z]):
                node.Position = node.Position with { Z = z };
                break;
            // A single number turns the object around the z axis; three numbers are angles for x,
            // y and z.
            case ("turn", [var z]):
                node.Rotation = Rotations.FromEuler(0, 0, z);
                break;
            case ("turn", [var x, var y, var z]):
                node.Rotation = Rotations.FromEuler(x, y, z);
                break;
            case ("scale", [var all]):
                node.Scale = new Vector3(all);
                break;
            case ("scale", [var x, var y, var z]):
                node.Scale = new Vector3(x, y, z);
                break;
            // Must stay below the cases above, because it catches what they refused, such as x="1
            // 2". An empty value keeps the default without a report.
            case ("active" or "x" or "y" or "z" or "turn" or "scale", _):
                if (text.Length > 0)
                    Report(attribute, $"\"{text}\" can't be the {attribute.Name} of an object");
                break;
            default:
                return false;
        }
        return true;
    }

    /// <summary>Sets an attribute on the first of the given components that has a setting of this name.</summary>
    private void ApplyToComponents(TemplateNode node, int from, int to, string element, TemplateAttribute attribute)
    {
        for (var i = from; i < to; i++)
        {
            if (ComponentSettings.Of(node.Components[i].Type).Find(attribute.Name) is not { } setting)
                continue;
            // Keeps the default if the value is empty, because it then comes from an optional parameter that wasn't
            // given.
            if (attribute.Value.Length == 0 && setting.Type != typeof(string))
                return;
            if (_values.Read(setting.Type, attribute.Value, node, attribute, out var problem) is { } value)
                node.Components[i].Set(setting, value);
            else
                Report(attribute, $"{attribute.Name}: {problem}");
            // Checks the text as written, even if Read has just failed, so one attribute can
            // produce two issues.
            if (store.Templates.CheckSetting?.Invoke(setting, attribute.Value) is { } contentProblem)
                Report(attribute, contentProblem);
            // Later components with a setting of the same name stay unchanged.
            return;
        }
        Report(attribute, $"{element} has no setting {attribute.Name}");
    }

    /// <summary>
    /// Whether an element is the <c>&lt;template></c> or <c>&lt;scene></c> that encloses a whole file. Its attributes
    /// declare the file's parameters.
    /// </summary>
    private static bool IsFileRoot(XElement root) => root.Name.LocalName is "template" or "scene";

    /// <summary>
    /// The name must match in case too, unlike the attributes collected in CompileObject.
    /// </summary>
    private static bool IsParameter(XElement root, TemplateAttribute attribute) =>
        IsFileRoot(root) && root.Attribute(attribute.Name) != null;

    /// <summary>
    /// The first letter decides: "label" is an object, "Label" a component.
    /// </summary>
    private static bool IsObject(XElement element) => char.IsLower(element.Name.LocalName[0]);

    /// <summary>
    /// The file is passed separately, because a style's setting comes from the theme's file but is
    /// substituted in the scope of the element.
    /// </summary>
    private static TemplateAttribute Substitute(XAttribute attribute, TemplateScope scope, string file) =>
        new(attribute.Name.LocalName, scope.Substitute(attribute.Value), scope, file, TemplateXml.LineOf(attribute));

    /// <summary>
    /// Uses the file in which the attribute was written, which can be another one than the part
    /// being compiled.
    /// </summary>
    private void Report(TemplateAttribute source, string text) =>
        issues.Add(new TemplateIssue(source.File, source.Line, text));

    private void Report(XElement source, TemplateScope scope, string text) =>
        issues.Add(new TemplateIssue(scope.File, TemplateXml.LineOf(source), text));
}
