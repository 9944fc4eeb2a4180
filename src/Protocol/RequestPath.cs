using Google.Api;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Varrowmede.Protocol.Api;

namespace Varrowmede.Protocol;

/// <summary>Knows where each request is posted, as the schemas of the services say.</summary>
public static class RequestPath
{
    private static readonly Dictionary<MessageDescriptor, string> Paths = ReadSchemas();

    public static string Of<TRequest>()
        where TRequest : IMessage, new() => Of(new TRequest());

    public static string Of(IMessage request) => Paths[request.Descriptor];

    private static Dictionary<MessageDescriptor, string> ReadSchemas()
    {
        // These two calls belong to no service.
        var paths = new Dictionary<MessageDescriptor, string>
        {
            [SaveFileRequestV2.Descriptor] = "/v2/file/save_file",
            [PushUpdateTokenRequest.Descriptor] = "/v2/push/update_token",
        };

        // Where two services take the same request, the first one here gets it.
        FileDescriptor[] schemas =
        [
            V2LoginSvcReflection.Descriptor, V1AccountReflection.Descriptor, V2MailSvcReflection.Descriptor,
            V2GuildReflection.Descriptor, V2GuildSupportReflection.Descriptor, V2GuildActivityReflection.Descriptor,
            V2GuildRankReflection.Descriptor, V2GuildChatReflection.Descriptor, V1IapReflection.Descriptor, SignInReflection.Descriptor,
        ];
        foreach (var call in schemas.SelectMany(schema => schema.Services).SelectMany(service => service.Methods))
            paths.TryAdd(call.InputType, call.GetOptions().GetExtension(AnnotationsExtensions.Http).Post);

        return paths;
    }
}
