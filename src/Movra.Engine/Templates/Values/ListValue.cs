using System.Collections;

namespace Movra.Engine.Templates;

/// <summary>An array or list; each instance gets its own.</summary>
internal sealed class ListValue(Type item, bool isArray, TemplateValue[] items) : TemplateValue
{
    private readonly Type _listType = typeof(List<>).MakeGenericType(item);

    public override object Make(in TemplateInstance instance)
    {
        if (isArray)
        {
            var array = Array.CreateInstance(item, items.Length);
            for (var i = 0; i < items.Length; i++)
                array.SetValue(items[i].Make(instance), i);
            return array;
        }
        var list = (IList)Activator.CreateInstance(_listType)!;
        foreach (var value in items)
            list.Add(value.Make(instance));
        return list;
    }
}
