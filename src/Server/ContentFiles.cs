using System.Globalization;
using Microsoft.AspNetCore.Http;

namespace Varrowmede.Server;

/// <summary>Hands out the packs of chapters whose content the game fetches when it is needed.</summary>
internal sealed class ContentFiles(string? folder)
{
    private const string Root = "/varrowmede/assets/";

    /// <summary>Answers false when nothing of this kind was asked for.</summary>
    public async Task<bool> Answer(HttpContext context)
    {
        var (request, response) = (context.Request, context.Response);
        if (folder == null || !HttpMethods.IsGet(request.Method) || !request.Path.StartsWithSegments(Root.TrimEnd('/'), out var rest))
            return false;

        // a name alone, so nobody gets at other folders
        var file = new FileInfo(Path.Combine(folder, Path.GetFileName(rest.Value!)));
        if (!file.Exists)
            return false;

        var begin = BeginOf(request.Headers.Range.ToString());
        if (begin > file.Length)
        {
            response.StatusCode = StatusCodes.Status416RangeNotSatisfiable;
            return true;
        }

        response.StatusCode = begin > 0 ? StatusCodes.Status206PartialContent : StatusCodes.Status200OK;
        response.ContentType = "application/zip";
        response.ContentLength = file.Length - begin;
        await response.SendFileAsync(file.FullName, begin, count: null, context.RequestAborted);
        return true;
    }

    /// <summary>Where to go on, in a header such as <c>bytes=1024-</c>.</summary>
    private static long BeginOf(string range) =>
        range.Split('=', '-') is ["bytes", var begin, ""] && long.TryParse(begin, CultureInfo.InvariantCulture, out var from) ? from : 0;
}
