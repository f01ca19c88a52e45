using System.Xml;
using System.Xml.Linq;

namespace Movra.Packer;

/// <summary>Something wrong in the content, with the place where it is written.</summary>
public sealed class ContentException(string file, int line, string message) : Exception(message)
{
    public string File => file;

    public int Line => line;

    public static ContentException At(XObject node, string message)
    {
        var path = node.Document?.BaseUri is { Length: > 0 } uri ? new Uri(uri).LocalPath : "";
        // What was made from another element has the place of that one as a note.
        for (var place = node; place != null; place = place.Annotation<XElement>() ?? place.Parent)
            if (((IXmlLineInfo)place).HasLineInfo())
                return new ContentException(path, ((IXmlLineInfo)place).LineNumber, message);
        return new ContentException(path, 0, message);
    }

    /// <summary>The faults that an exception consists of; none where it is anything else.</summary>
    public static IReadOnlyCollection<ContentException> In(Exception e) => e switch
    {
        ContentException fault => [fault],
        AggregateException many when many.Flatten().InnerExceptions.All(static one => one is ContentException) =>
            [.. many.Flatten().InnerExceptions.Cast<ContentException>()],
        _ => [],
    };

    /// <summary>Works through a list and throws all the faults it meets at once.</summary>
    public static List<TResult> Collect<T, TResult>(IEnumerable<T> items, Func<T, TResult> work)
    {
        var results = new List<TResult>();
        var faults = new List<ContentException>();
        foreach (var item in items)
        {
            try
            {
                results.Add(work(item));
            }
            catch (ContentException fault)
            {
                faults.Add(fault);
            }
        }

        return faults.Count == 0 ? results : throw new AggregateException(faults);
    }

    /// <summary>The form in which build tools recognise an error and open its file.</summary>
    public override string ToString() => $"{file}({Math.Max(line, 1)}): error CONTENT: {Message}";
}
