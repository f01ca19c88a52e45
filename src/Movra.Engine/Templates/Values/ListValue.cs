/*
 * Builds a new List of the item type on each CreateValue call, filled from the items' own
 * TemplateValues, and copies it to an array if the setting needs one.
 */
using System.Collections;

namespace Movra.Engine.Templates;

/// <summary>An array or list. Each instance of the template gets its own copy.</summary>
internal sealed class ListValue(Type itemType, bool isArray, TemplateValue[] items) : TemplateValue
{
    private readonly Type _listType = typeof(List<>).MakeGenericType(itemType);

    public override object CreateValue(in TemplateInstance instance)
    {
        var list = (IList)Activator.CreateInstance(_listType, items.Length)!;
        // Items that yield null are left out, so the array below is sized by list.Count instead of
        // items.Length.
        foreach (var value in items)
            if (value.CreateValue(instance) is { } item)
                list.Add(item);
        if (!isArray)
            return list;
        var array = Array.CreateInstance(itemType, list.Count);
        list.CopyTo(array, 0);
        return array;
    }
}
