namespace Movra.Game;

/// <summary>A camera value and the range in which it can change. A value without a range is fixed.</summary>
public struct CVal
{
    public float val;
    public float minVal;
    public float maxVal;

    public static implicit operator float(CVal value) => value.val;

    public void Init(string name, JsonTree row)
    {
        val = row.GetFloat(name);
        (minVal, maxVal) = (row.GetFloat("min_" + name, val), row.GetFloat("max_" + name, val));
    }

    public void ClampValue() => val = Math.Max(minVal, Math.Min(val, maxVal));

    /// <summary>Adds to the value, but keeps it within its range.</summary>
    public void Add(float change)
    {
        val += change;
        ClampValue();
    }
}
