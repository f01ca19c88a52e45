namespace Movra.Game;

/// <summary>Adapts lists to their visible area.</summary>
public static class XListEx
{
    /// <summary>Makes a list as large as its scroll view, and scrolls to its start.</summary>
    public static void AdjustScrollViewWithin(XList list)
    {
        if (list.Object.GetComponentInParent<ScrollView>() is not { } view
            || list.Object.GetComponent<Widget>() is not { } listWidget)
            return;
        var region = view.Panel.ClipRegion;
        list.Transform.LocalPosition = new Vector3(region.X, region.Y, list.Transform.LocalPosition.Z);
        (listWidget.Width, listWidget.Height) = ((int)region.Z, (int)region.W);
        view.ResetPosition();
    }

    /// <summary>Makes a list as large as the visible area of its panel, regardless of its content.</summary>
    public static void AdjustListWithin(XList list)
    {
        list.m_autoAdjustSize = false;
        if (list.Object.GetComponentInParent<Panel>() is { } panel
            && list.Object.GetComponent<Widget>() is { } listWidget)
            (listWidget.Width, listWidget.Height) = ((int)panel.ViewSize.X, (int)panel.ViewSize.Y);
    }
}
