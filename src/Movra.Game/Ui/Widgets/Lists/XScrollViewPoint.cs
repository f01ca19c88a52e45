namespace Movra.Game;

/// <summary>The dots below a paged list, which show the current page.</summary>
public class XScrollViewPoint : XUIBehaviour
{
    /// <summary>Shows a dot for each page: "Point" for the current page, "PointSlot" for the others.</summary>
    public void UpdatePointList(int count, int index)
    {
        if (Object.GetComponent<XList>() is not { } list)
            return;
        list.Resize(count);
        for (var i = 0; i < count; i++)
        {
            list[i].Object.FindSubObject("Point")?.SetActive(i == index);
            list[i].Object.FindSubObject("PointSlot")?.SetActive(i != index);
        }
    }
}
