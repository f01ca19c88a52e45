namespace Movra.Game;

/// <summary>
/// The scale of the possible dice sums. A bar marks the sums that win, and a pointer moves to the sum that was thrown.
/// </summary>
public class DicePointer : Component
{
    public const int HomePosition = -1;

    private int minSum, maxSum;

    public int length { get; set; } = 540;

    public int num { get; set; } = 12;

    public float scaleTime { get; set; } = 0.3f;

    public float scaleSize { get; set; } = 1.5f;

    public float moveTime { get; set; } = 1;

    public float goBackTime { get; set; } = 0.2f;

    public float flickerTime { get; set; } = 0.15f;

    public float sliderTime { get; set; } = 0.2f;

    public Color sliderInitColor { get; set; } = Color.White;

    public Color sliderFlickerColor { get; set; } = Color.White;

    public Color bgInitColor { get; set; } = Color.White;

    public Color bgFlickerColor { get; set; } = Color.White;

    private float singleLength => (float)length / num;

    private Sprite Bar => Object.GetWidget<Sprite>("Slider");

    /// <summary>Whether a number isn't on the scale. Logs an error if so.</summary>
    public bool IsOutOfRange(int curNum)
    {
        if (curNum >= 1 && curNum <= num)
            return false;
        ReportError($"error from DicePointer.IsOutOfRange: num={curNum}");
        return true;
    }

    /// <summary>Returns the x coordinate of the middle of a range.</summary>
    public float GetXPos(int min, int max) =>
        IsOutOfRange(min) || IsOutOfRange(max) ? 0 : (GetCenterX(min) + GetCenterX(max)) / 2;

    /// <summary>Sets the range of sums that the bar marks.</summary>
    public void SetPointerCount(int min, int max)
    {
        if (IsOutOfRange(min) || IsOutOfRange(max))
            return;
        Tween.StopAll(Object, "Bar");
        (minSum, maxSum) = (min, max);
        SetBarRange(min, max);
        ShowNumber("LeftNum", $"{min}");
        ShowNumber("RightNum", $"{max}");
    }

    /// <summary>Moves one end of the bar with an animation. Logs an error if both ends have changed.</summary>
    public void SliderPointerCount(int min, int max, Action? callBack = null)
    {
        if (IsOutOfRange(min) || IsOutOfRange(max))
            return;
        if (min != minSum && max != maxSum)
        {
            ReportError(
                $"error from DicePointer.SliderPointerCount:startMin={minSum},startMax={maxSum};curMin={min},curMax={max}");
            return;
        }
        var (fromMin, fromMax) = (minSum, maxSum);
        var (label, newValue) = min != minSum ? ("LeftNum", min) : ("RightNum", max);
        (minSum, maxSum) = (min, max);
        Object.SetText(label, "");
        Animate("Bar", sliderTime,
            progress => SetBarRange(float.Lerp(fromMin, min, progress), float.Lerp(fromMax, max, progress))).Then(() =>
            {
                callBack?.Invoke();
                ShowNumber(label, $"{newValue}");
            });
    }

    /// <summary>Moves the pointer to a sum, or back to the left end of the scale.</summary>
    public void PointerMove(int sum, Action? endCallBack = null, bool instant = false)
    {
        if (sum != HomePosition && IsOutOfRange(sum))
            return;
        var pointer = Object.Need("Pointer").Transform;
        var start = pointer.LocalPosition;
        var to = sum == HomePosition ? -length / 2f : GetCenterX(sum);
        var text = sum == HomePosition ? "" : $"{sum}";
        Object.SetText("PointerNum", text);
        var move = Animate("Pointer", sum == HomePosition ? goBackTime : moveTime,
            progress => pointer.LocalPosition = start with { X = float.Lerp(start.X, to, progress) }).Then(() =>
        {
            ShowNumber("PointerNum", text);
            endCallBack?.Invoke();
        });
        if (instant)
            move.Complete();
    }

    /// <summary>Flashes the bar or the scale behind it twice.</summary>
    public void Flicker(bool isSlider, Action? cb)
    {
        var (name, rest, peak) = isSlider
            ? ("Slider", sliderInitColor, sliderFlickerColor)
            : ("SliderBg", bgInitColor, bgFlickerColor);
        var sprite = Object.GetWidget<Sprite>(name);
        Animate(name, flickerTime, progress => sprite.Color = Color.Lerp(rest, peak, progress))
            .Repeat(4, pingPong: true).Then(() => cb?.Invoke());
    }

    protected override void OnEnabled() =>
        (Bar.Color, Object.GetWidget<Sprite>("SliderBg").Color) = (sliderInitColor, bgInitColor);

    protected override void OnDisabled() => Tween.StopAll(Object);

    private static void ReportError(string message) =>
        GlobalManager.LogException(new InvalidOperationException(message), null, true, false);

    private float GetCenterX(float cell) => singleLength * (cell - 0.5f) - length / 2f;

    private void SetBarRange(float min, float max)
    {
        Bar.Width = (int)MathF.Round(singleLength * (max - min + 1));
        Bar.Transform.LocalPosition = Bar.Transform.LocalPosition with { X = GetCenterX((min + max) / 2) };
    }

    /// <summary>Starts an animation, after stopping the previous one of the same name.</summary>
    private Tween Animate(string name, float seconds, Action<float> step)
    {
        Tween.StopAll(Object, name);
        return Tween.Value(0, 1, seconds, step, Object).Ease(Easing.Linear).Named(name);
    }

    private void ShowNumber(string name, string text)
    {
        var label = Object.Need(name);
        Object.SetText(name, text);
        Animate(name, scaleTime, progress => label.SetScale(float.Lerp(1, scaleSize, progress)))
            .Repeat(2, pingPong: true);
    }
}
