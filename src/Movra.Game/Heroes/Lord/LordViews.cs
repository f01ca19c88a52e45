namespace Movra.Game;

/// <summary>
/// Short ways to fill the widgets of the lord's screens. Children are named as <see cref="SceneObject.FindDeep"/> finds
/// them.
/// </summary>
internal static class LordViews
{
    /// <summary>Fills a list of the kit's "effectline".</summary>
    public static void FillLines(this XList list, IEnumerable<(string Name, string Value)> lines) =>
        list.Fill(lines, static (row, line) =>
        {
            row.SetText("NameLbl", line.Name);
            row.SetText("ValueLbl", line.Value);
        });

    /// <summary>A line for each buff above 0.</summary>
    /// <param name="prefix">What stands before each value, like a colour.</param>
    public static void FillEffects(this XList list, JsonTree effects, string prefix = "+") => list.FillLines(
        from buff in effects.GetKeys()
        where effects.GetFloat(buff) > 0
        select (NameOfBuff(buff), prefix + PropertyFormatMgr.FormatPropValue(buff, effects.GetFloat(buff))));

    /// <summary>Fills a list of the kit's "effectblock".</summary>
    public static void FillBlocks(this XList list,
        IEnumerable<(string Title, IEnumerable<(string, string)> Lines)> blocks) =>
            list.Fill(blocks, static (cell, block) =>
            {
                cell.SetText("title", block.Title);
                cell.GetWidget<XList>("list").FillLines(block.Lines);
            });

    public static string NameOfBuff(string buff) => Localization.Get("buff_name_" + buff);

    /// <summary>Shows an item in a box that tells nothing by itself; a count of 0 isn't shown.</summary>
    public static XZubViewBox ShowItem(this SceneObject box, string id, int count = 0, Action? tapped = null)
    {
        var view = box.NeedInChildren<XZubViewBox>();
        view.Clear();
        view.showTip = false;
        view.showCount = count > 0;
        view.SetItem(id, count);
        view.ClearListener();
        if (tapped is not null)
            view.Object.SetListener(tapped);
        return view;
    }

    public static void ShowNothing(this SceneObject box)
    {
        var view = box.NeedInChildren<XZubViewBox>();
        view.Clear();
        view.ClearListener();
    }

    /// <summary>Fills a grid of boxes, and adds empty ones up to a least number.</summary>
    public static void FillBoxes<T>(this XList list, IReadOnlyList<T> items, int min, Action<SceneObject, T> fill) =>
        list.Fill(Enumerable.Range(0, Math.Max(min, items.Count)), (box, i) =>
        {
            if (i < items.Count)
                fill(box, items[i]);
            else
                box.ShowNothing();
        });

    /// <summary>Lights the first of the sprites "star1" to "star5".</summary>
    public static void ShowStars(this SceneObject parent, int stars)
    {
        for (var star = 1; star <= 5; star++)
            parent.SetSprite($"star{star}", star <= stars ? "image_xingxing" : "star_gray");
    }
}
