namespace Movra.Game;

/// <summary>Fits lists to what can be seen of them.</summary>
public static class XListEx
{
    /// <summary>Makes a list as large as the view that it scrolls in, and shows its start.</summary>
    public static void AdjustScrollViewWithin(XList list)
    {
        if (list.Object.GetComponentInParent<ScrollView>() is not { } view
            || list.Object.GetComponent<Widget>() is not { } own)
            return;
        var region = view.Panel.ClipRegion;
        list.Transform.LocalPosition = new Vector3(region.X, region.Y, list.Transform.LocalPosition.Z);
        (own.Width, own.Height) = ((int)region.Z, (int)region.W);
        view.ResetPosition();
    }

    /// <summary>Makes a list as large as its panel shows, whatever it holds.</summary>
    public static void AdjustListWithin(XList list)
    {
        list.m_autoAdjustSize = false;
        if (list.Object.GetComponentInParent<Panel>() is { } panel && list.Object.GetComponent<Widget>() is { } own)
            (own.Width, own.Height) = ((int)panel.ViewSize.X, (int)panel.ViewSize.Y);
    }
}
