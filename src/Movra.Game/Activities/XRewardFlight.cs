namespace Movra.Game;

/// <summary>Items that appear, stay for a moment and fly away.</summary>
[RequiresChild("list", typeof(XList))]
public sealed class XRewardFlight : XUIBehaviour
{
    private const int MostShown = 5;
    private const float Rest = 0.7f;
    private const float Flight = 0.45f;

    private static readonly Vector3 s_small = new(0.25f, 0.25f, 1);

    /// <param name="cb">Runs when they have arrived.</param>
    public void Fly(List<ID_Count> gains, Vector3 to, StdCallbackFunc? cb)
    {
        var list = xWidget<XList>("list")!;
        list.Resize(Math.Min(gains.Count, MostShown));
        for (var i = 0; i < list.count; i++)
            list[i].Object.GetComponent<XZubViewBox>()!.SetItem(gains[i].id, gains[i].count);
        var boxes = list.Object;
        boxes.SetScale(s_small);
        ScaleTween.Begin(boxes, 0.2f, Vector3.One);
        StartRoutine(Leave());

        IEnumerator Leave()
        {
            yield return Wait.Seconds(Rest);
            ScaleTween.Begin(Object, Flight, s_small);
            AlphaTween.Begin(Object, Flight, 0.2f);
            PositionTween.Begin(Object, Flight, to, worldSpace: true);
            yield return Wait.Seconds(Flight);
            cb?.Invoke();
            Destroy(Object);
        }
    }
}
