using System.Globalization;
using System.Text.Json.Nodes;
using NCalc;
using NCalc.Exceptions;

namespace Movra.Packer.Tables;

/// <summary>
/// Works out the formulas of a table: the usual operators, <c>a ** b</c>, <c>c ? x : y</c>, <c>Round(x, digits) Floor
/// Ceiling Min Max Pow</c>, and <c>Nice(x)</c>, which rounds to a number that reads well (1,437 becomes 1,450).
/// </summary>
internal sealed class Formula(SourceJson source)
{
    private readonly Dictionary<string, Expression> _known = [];

    /// <summary>The result as a JSON value; null leaves the member out.</summary>
    public JsonNode? Evaluate(string text, IReadOnlyDictionary<string, object> values)
    {
        if (!_known.TryGetValue(text, out var expression))
        {
            _known[text] = expression = new Expression(text, CultureInfo.InvariantCulture);
            expression.Functions["Nice"] = data => Nice(Convert.ToDouble(data.Evaluate(0)));
        }

        try
        {
            expression.Parameters.Clear();
            expression.Parameters["null"] = double.NaN;
            foreach (var (name, value) in values)
                expression.Parameters[name] = value;
            return expression.Evaluate() switch
            {
                null => null,
                bool b => b,
                string s => s,
                var number => Number(Convert.ToDouble(number)),
            };
        }
        catch (Exception e) when (e is NCalcException or FormatException or InvalidCastException or ArgumentException)
        {
            throw source.Fault("=" + text,
                $"the formula can't be worked out: {e.InnerException?.Message ?? e.Message}");
        }
    }

    private static JsonNode? Number(double value)
    {
        if (double.IsNaN(value))
            return null;
        var rounded = Math.Round(value, 4);
        return rounded == Math.Floor(rounded) && Math.Abs(rounded) < 1e15
            ? JsonValue.Create((long)rounded)
            : JsonValue.Create(rounded);
    }

    private static double Nice(double x)
    {
        if (x < 20)
            return Math.Round(x);
        var step = Math.Pow(10, Math.Floor(Math.Log10(x)) - 1) / 2;
        return Math.Round(x / Math.Max(step, 1)) * Math.Max(step, 1);
    }
}
